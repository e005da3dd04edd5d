import { expect, test, vi } from 'vitest';
import { SpecificationUtils } from '~/data/core/SpecificationUtils';
import type { Project } from '~/entities/project/Project';
import { project } from '~/page-framework/project/testPlaces.testing';
import { ProjectsOfflineSelection } from './ProjectsOfflineSelection';
import { WorksReader } from './WorksReader';

const numberOf = ({ name }: Project) => Number(name!.slice('floor '.length));

/** Over floors that are stored from the top down. */
function makeReader(floors: number, isShown = (_floor: number) => true) {
  const stored = Array.from({ length: floors }, (_, index) => project(`floor ${floors - index}`));
  const query = { getWhere: async () => stored, getAncestrySpecification: SpecificationUtils.findByAncestry };
  const selection = new ProjectsOfflineSelection(query, '/');
  const reader = new WorksReader(selection, (works) => works.filter((work) => isShown(numberOf(work))));
  const read = async (atOnce?: number) => {
    const works = await reader.read(atOnce);
    return `${works.length}: ${works.length ? numberOf(works[0]!) : ''}`;
  };
  return { selection, reader, read };
}

test.each<[string, number, ((floor: number) => boolean) | undefined, number, string[]]>([
  ['pages in natural order', 45, undefined, 0, ['20: 1', '20: 21', '5: 41']],
  ['a full last page', 20, undefined, 0, ['20: 1', '0: ']],
  ['past pages without a match', 70, (floor) => floor > 65, 0, ['5: 66']],
  ['until a page of matches is there', 70, (floor) => floor % 2 === 0, 0, ['20: 2', '15: 42']],
  ['at a reload as many as before', 70, undefined, 60, ['60: 1', '10: 61']],
  ['at a reload to the end that was reached before', 45, undefined, 45, ['45: 1']],
])('works are read: %s', async (_, floors, isShown, atOnce, pages) => {
  const { reader, read } = makeReader(floors, isShown);
  const found = [await read(atOnce)];
  while (reader.hasNext()) found.push(await read());
  expect(found).toEqual(pages);
});

test('a page that failed is not skipped', async () => {
  const { selection, read } = makeReader(45);
  await read();
  vi.spyOn(selection, 'getItems').mockRejectedValueOnce('no connection');
  await expect(read()).rejects.toBe('no connection');
  expect(await read()).toBe('20: 21');
});
