/*
 * Runs the presenter with hand-made selections and checks the headings of grouped tasks, then what
 * a phone shows and counts when the server fails. `openGrouped` gives each place one task, so
 * different neighbours form separate groups. Loading is asynchronous, so each test waits before it
 * compares, and opened sections are closed when the test finishes.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { PermissionCollection } from '~/access/PermissionCollection';
import { Task } from '~/entities/task/Task';
import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';
import { project, setPlaces } from '~/page-framework/project/testPlaces.testing';
import type { Page } from '~/components/lists/pagedList';
import { ContextMode } from '~/vocabulary/ContextMode';
import type { BaseTaskSelection } from './BaseTaskSelection';
import { RemarksGroupType } from './RemarksGroupType';
import { TaskSelectionPresenter } from './TaskSelectionPresenter';

/** Shows a task of each of these places, grouped. */
function openGrouped(places: readonly string[]): TaskSelectionPresenter {
  onTestFinished(startDataSide.fill(() => Promise.resolve()));
  // Calls back at once, so that nothing which waits through this method is held up.
  vi.spyOn(PermissionCollection, 'waitLoadPermissions').mockImplementation((done) => done?.(false));
  // Only the ancestry names the project here, and it is what parts the tasks into groups.
  const tasks = places.map((place) =>
    EntityMapper.toDomainEntity(Task, { id: `in ${place}`, ancestry: `/o:ORGANIZATION/${place}:PROJECT` }),
  );
  // The same object serves as both sources, so it does not matter which one the presenter chooses.
  const selection = { getTasks: async () => tasks } as unknown as BaseTaskSelection;
  const section = new TaskSelectionPresenter({
    getAncestry: async () => '/o:ORGANIZATION',
    settings: { searchValue: '', filters: [], groupingMode: RemarksGroupType.ON },
    online: selection,
    offline: selection,
  });
  section.openSelection();
  onTestFinished(() => section.closeSelection());
  return section;
}

const headingsOf = (section: TaskSelectionPresenter) => section.sectionElements.map(({ sectionTitle }) => sectionTitle);

// An empty heading means that nothing is known of the project. The words for an unreadable one
// need a project that was looked up and has no name to show.
test.each([
  ['may not read have a heading of their own', false, ['house', 'Another project']],
  ['could not read, since the server was busy, get no wrong heading', true, ['', '']],
])('the tasks of a project that the user %s', async (_, isBusy, headings) => {
  speakInTests('en');
  const { query } = setPlaces({}, [project('house')]);
  // Taken before the replacement below, or the mock would end up calling itself.
  const { getByIds } = query;
  const read = vi.fn((ids?: readonly string[]) => (isBusy ? Promise.reject(new Error('busy')) : getByIds(ids)));
  Object.assign(query, { getByIds: read });
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const section = openGrouped(['house', 'hidden']);
  await vi.waitUntil(() => read.mock.calls.some(([ids]) => ids?.includes('house')));
  // The call shows only that the read has begun. One turn of the timer lets its promise settle;
  // polling would not help, as the headings of the busy case are empty before and after.
  await new Promise((resolve) => setTimeout(resolve));
  expect(headingsOf(section)).toEqual(headings);
});

test('floors of the same name are told apart by their buildings', async () => {
  const ids = ['house 1', 'house 2'];
  setPlaces(
    {},
    ids.map((id) => project(id, undefined, { name: 'Floor 1' })),
  );
  // Visits the floor first and then its building, whose name is the id. The heading turns this
  // round: 'Floor 1', 'house 1' becomes 'house 1 / Floor 1'.
  vi.spyOn(ProjectsCollection, 'walkToRoot').mockImplementation((id, visit) => {
    for (const name of ['Floor 1', id]) visit({ id: name, name } as never);
  });
  const section = openGrouped(ids);
  await expect.poll(() => headingsOf(section)).toEqual(['house 1 / Floor 1', 'house 2 / Floor 1']);
});

// The copy is used only if the failure is not final and the mode is offline. A status of 403 is
// final by itself, but not with an HTML body. In the last column, undefined stands for a count
// that was rejected.
test.each([
  ['searches the copy, also for further pages and the counter', { status: 500 }, ContextMode.OFFLINE, false, 100, 100],
  ['searches the copy behind a firewall', { status: 403, data: '<html>' }, ContextMode.OFFLINE, false, 100, 100],
  ['respects a refusal', { status: 403 }, ContextMode.OFFLINE, true, 0, undefined],
  ['tells of the failure while there is no copy', { status: 500 }, ContextMode.ONLINE, true, 0, undefined],
])('when the server fails, a phone %s', async (_, failure, mode, hasFailed, shown, counted) => {
  onTestFinished(startDataSide.fill(() => Promise.resolve()));
  vi.spyOn(PermissionCollection, 'waitLoadPermissions').mockImplementation((done) => done?.(false));
  vi.spyOn(DomainContextProvider, 'byType').mockReturnValue({ mode } as never);
  const tasks = Array.from({ length: 100 }, (_each, index) => EntityMapper.toDomainEntity(Task, { id: `t${index}` }));
  const fail = () => Promise.reject(failure);
  const getTasks = async (_path: string, { offset, limit }: Page) => tasks.slice(offset, offset + limit);
  const section = new TaskSelectionPresenter({
    getAncestry: async () => '/o:ORGANIZATION',
    settings: { searchValue: '', filters: [] },
    online: { getTasks: fail, countTasks: fail } as unknown as BaseTaskSelection,
    offline: { getTasks, countTasks: async () => tasks.length } as unknown as BaseTaskSelection,
  });
  section.openSelection();
  onTestFinished(() => section.closeSelection());
  // The first page has to be there before another is asked for. That further page goes straight to
  // the selection that answered the first, so it succeeds only if the presenter has remembered the
  // offline one.
  await vi.waitUntil(() => !section.isLoading);
  await section.onShowMore();
  expect([section.hasFailed, section.tasks.length]).toEqual([hasFailed, shown]);
  expect(await section.countTasks().catch(() => undefined)).toBe(counted);
});
