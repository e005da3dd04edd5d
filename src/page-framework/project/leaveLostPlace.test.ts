import { beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { awaitEntityUpdate } from '~/kernel/ports/awaitEntityUpdate';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { CurrentUser } from '~/server/session/CurrentUser';
import { ApplicationState } from '~/access/ApplicationState';
import { PermissionCollection } from '~/access/PermissionCollection';
import { PermissionEvents } from '~/vocabulary/events/entities/PermissionEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { NavigationEvents } from '~/vocabulary/events/pages/NavigationEvents';
import { leaveLostPlace } from './leaveLostPlace';
import { ProjectBack } from './ProjectBack';
import { project, setPlaces } from './testPlaces.testing';

const house = project('house');
const section = project('section', house);

const archive = (id: string) => Broadcast.trig(ProjectEntriesEvents.beforeRemove, { [id]: true });
function openPage(): Promise<void> {
  Broadcast.trig(NavigationEvents.onPageShow, {} as never);
  // Until the server has been asked.
  return new Promise((resolve) => setTimeout(resolve, 300));
}
function openArchivedPage(): Promise<void> {
  ApplicationState.setRestoreMode(true);
  return openPage();
}

beforeAll(leaveLostPlace);

test.each([
  ['the house above it is archived', () => archive('house'), ['section'], ['project.deleted.work']],
  ['another house is archived', () => archive('garage'), ['section'], []],
  ['the next page opens and the server has it no more', openPage, [], ['project.deleted.work']],
  ['the next page opens and the server still has it', openPage, ['section'], []],
  ['the next page opens and the server does not answer', openPage, undefined, []],
  ['the next page of the archive opens', openArchivedPage, [], []],
])('a user in a section when %s', async (_, happen, stored, expected) => {
  const { notices, query } = setPlaces({ '/o:ORGANIZATION': ['project:read'] }, [house, section]);
  Object.assign(query, { getWhere: async () => stored ?? Promise.reject(new Error('no answer')) });
  ApplicationState.setRestoreMode(false);
  vi.spyOn(ApplicationState, 'currentProjectId', 'get').mockReturnValue('section');
  vi.spyOn(ApplicationState, 'currentProject', 'get').mockReturnValue(section);
  vi.spyOn(ApplicationState, 'getCurrentParentId').mockReturnValue('section');
  vi.spyOn(CurrentUser, 'isLoggedIn').mockReturnValue(true);
  vi.spyOn(PermissionCollection, 'waitLoadPermissions').mockImplementation((done) => done?.(false));
  const leave = vi.spyOn(ProjectBack, 'goToDashboard').mockReturnValue();
  onTestFinished(startDataSide.fill(() => Promise.resolve()));

  await happen();
  await new Promise((resolve) => setTimeout(resolve));
  expect(notices).toEqual(expected);
  expect(leave).toHaveBeenCalledTimes(expected.length);
});

test('who is in a project that is moved stays there, although a phone hears of the new rights first', async () => {
  const { notices } = setPlaces({ '/o:ORGANIZATION/garage:PROJECT/house:PROJECT': ['project:read'] }, [house]);
  vi.spyOn(ApplicationState, 'currentProjectId', 'get').mockReturnValue('house');
  const place = vi.spyOn(ApplicationState, 'currentProject', 'get').mockReturnValue(house);
  vi.spyOn(CurrentUser, 'isLoggedIn').mockReturnValue(true);
  vi.spyOn(PermissionCollection, 'waitLoadPermissions').mockImplementation((done) => done?.(false));
  vi.spyOn(ProjectBack, 'goToDashboard').mockReturnValue();
  onTestFinished(startDataSide.fill(() => Promise.resolve()));
  const hearOfMove = vi.fn(async () => void place.mockReturnValue(project('house', project('garage'))));
  onTestFinished(awaitEntityUpdate.fill(hearOfMove));

  Broadcast.trig(PermissionEvents.onUpdated);
  await vi.waitUntil(() => hearOfMove.mock.calls.length);
  await new Promise((resolve) => setTimeout(resolve));
  // The user may only read the house, so the store has no use for what lies above until it has read the new place.
  archive('garage');
  expect(notices).toEqual([]);
});
