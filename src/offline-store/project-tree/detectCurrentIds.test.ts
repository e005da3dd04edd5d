/*
 * Checks which project and folder become current for a given address, using a small fake state
 * instead of the application's. It also covers two detections that overlap.
 */
import { expect, test } from 'vitest';
import { detectCurrentIds, type Place } from './detectCurrentIds';

function stateIn(projectId: string | null) {
  // `ids` holds the project, then the folder. The folder starts with a value so that a missing
  // `folderId` visibly resets it to null.
  const state = {
    ids: [projectId, 'former folder'],
    getCurrentProjectId: () => state.ids[0] ?? null,
    setCurrentProjectId: (id: string | null) => (state.ids[0] = id),
    setCurrentFolderId: (id: string | null) => (state.ids[1] = id),
  };
  return state;
}

const at = (place: Partial<Place>): Place => ({
  pageId: 'editor',
  projectId: undefined,
  folderId: undefined,
  ...place,
});

test.each<[string | null, Partial<Place>, (string | null)[]]>([
  ['former', { projectId: 'p', folderId: 'f' }, ['p', 'f']],
  ['former', { askPage: async () => 'asked' }, ['former', null]],
  [null, { askPage: async () => 'asked' }, ['asked', null]],
  ['former', { pageId: 'favorite', projectId: 'p' }, [null, null]],
])('from %s to %j', async (former, place, ids) => {
  const state = stateIn(former);
  await detectCurrentIds(at(place), state);
  expect(state.ids).toEqual(ids);
});

test('the answer of a page that has been left changes nothing', async () => {
  const state = stateIn(null);
  const slow = detectCurrentIds(at({ askPage: async () => 'left' }), state);
  // This address names its project, so the call finishes without waiting. The slow one then finds
  // that it is no longer the newest and returns before setting anything.
  void detectCurrentIds(at({ projectId: 'p' }), state);
  expect(state.ids[0]).toBe('p');
  await slow;
  expect(state.ids[0]).toBe('p');
});
