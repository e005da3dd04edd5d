import { expect, test, vi } from 'vitest';
import { project, setPlaces } from '../testPlaces.testing';
import { ShortProjectParentPathPresenter } from './ShortProjectParentPathPresenter';

const site = project('A & B');
const house = project('house', site);
const floor = project('floor', house);

test('the path runs from the top down, as text; neither a late nor a failed answer replaces it', async () => {
  const { query } = setPlaces({}, [floor, house, site]);
  const presenter = new ShortProjectParentPathPresenter();
  let answer!: (place: typeof site) => void;
  const read = vi.spyOn(query, 'getById').mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  const first = presenter.updatePath(site.id);
  await presenter.updatePath('floor');
  answer(site);
  await first;

  read.mockRejectedValueOnce('no connection');
  await expect(presenter.updatePath('house')).rejects.toBe('no connection');
  await presenter.updatePath();
  expect(presenter.parentPathItems.map(({ title }) => title)).toEqual(['A & B', 'house', 'floor']);
});
