import { expect, onTestFinished, test, vi } from 'vitest';
import { SpecificationUtils } from '~/data/core/specification/SpecificationUtils';
import type { Project } from '~/entities/project/Project';
import { project } from '~/page-framework/project/testPlaces.testing';
import { pagedList } from '~/components/lists/pagedList';
import { ProjectsOfflineSelection } from './ProjectsOfflineSelection';

const numberOf = ({ name }: Project) => Number(name!.slice('floor '.length));

/** Pages through floors that are stored from the top down. */
async function openFloors(floors: number, isShown = (_floor: number) => true) {
  const stored = Array.from({ length: floors }, (_, index) => project(`floor ${floors - index}`));
  const query = { getWhere: async () => stored, getAncestrySpecification: SpecificationUtils.findByAncestry };
  const selection = new ProjectsOfflineSelection(query, '/');
  const arrived: string[] = [];
  const list = pagedList<Project>({
    read: ({ offset, limit }) => selection.offset(offset).limit(limit).getItems(),
    filter: (works) => works.filter((work) => isShown(numberOf(work))),
    onLoaded: (works) => arrived.push(`${works.length}: ${works.length ? numberOf(works[0]!) : ''}`),
  });
  onTestFinished(list.open());
  await list.refresh();
  return { selection, list, arrived };
}

test.each<[string, number, ((floor: number) => boolean) | undefined, number, string[]]>([
  ['pages in natural order', 45, undefined, 0, ['20: 1', '20: 21', '5: 41']],
  ['a full last page', 20, undefined, 0, ['20: 1', '0: ']],
  ['past pages without a match', 70, (floor) => floor > 65, 0, ['5: 66']],
  ['until a page of matches is there', 70, (floor) => floor % 2 === 0, 0, ['20: 2', '15: 42']],
  ['at a reload as many as before', 70, undefined, 60, ['60: 1', '10: 61']],
  ['at a reload to the end that was reached before', 45, undefined, 45, ['45: 1']],
])('works are read: %s', async (_, floors, isShown, shownBefore, pages) => {
  const { list, arrived } = await openFloors(floors, isShown);
  if (shownBefore) {
    while (list.items.length < shownBefore) await list.showMore();
    arrived.length = 0;
    await list.refresh();
  }
  while (list.hasMore()) await list.showMore();
  expect(arrived).toEqual(pages);
});

test('a page that failed is not skipped', async () => {
  const { selection, list, arrived } = await openFloors(45);
  vi.spyOn(selection, 'getItems').mockRejectedValueOnce('no connection');
  await list.showMore();
  await list.showMore();
  expect(arrived).toEqual(['20: 1', '20: 21']);
});
