import { afterEach, beforeEach, expect, test } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { notify } from '~/kernel/ports/notify';
import { Entity } from '~/data/core/entity/Entity';
import type { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ApplicationEvents } from '~/vocabulary/events/ApplicationEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { ApplicationStateClass } from './ApplicationState';

let bus: EventBus;
let state: ApplicationStateClass;
let isLoggedIn: boolean;
/** What was asked for, and how to answer it. */
let asked: Map<string, { resolve: (entity?: Entity) => void; reject: (failure: unknown) => void }>;
let announced: unknown[];

const entity = (id: string, ancestry?: string) => Object.assign(new Entity(), { id, ancestry });
const settle = () => new Promise((resolve) => setTimeout(resolve));

beforeEach(() => {
  bus = new EventBus('state-test');
  isLoggedIn = true;
  asked = new Map();
  announced = [];
  const queryByType = () => ({
    getById: (id: string) => new Promise((resolve, reject) => void asked.set(id, { resolve, reject })),
  });
  state = new ApplicationStateClass(
    bus,
    { isLoggedIn: () => isLoggedIn },
    { waitLoadPermissions: (callback) => callback(true) },
    { queryByType } as unknown as typeof DomainContextProvider,
  );
  bus.on(ApplicationEvents.currentProjectUpdated, (project) => void announced.push(project?.id ?? null));
});

afterEach(() => void Reflect.deleteProperty(globalThis, 'as'));

test('loads the project once the contexts stand, and follows its changes quietly', async () => {
  state.setCurrentProjectId('p1');
  await settle();
  expect([state.currentProject, announced, asked.size]).toEqual([null, [], 0]);

  await state.onApplicationStarted();
  await settle();
  asked.get('p1')!.resolve(entity('p1'));
  await settle();
  state.currentProject!.id = 'changed by a screen';
  expect([state.currentProject!.id, announced]).toEqual(['p1', ['p1']]);

  asked.clear();
  state.setCurrentProjectId('p1');
  bus.trig(ProjectEntriesEvents.onProjectUpdated, { id: 'other' });
  await settle();
  expect(asked.size).toBe(0);
  bus.trig(ProjectEntriesEvents.onProjectUpdated, { id: 'p1' });
  await settle();
  asked.get('p1')!.resolve(Object.assign(entity('p1'), { owner: 'new' }));
  await settle();
  expect([state.currentProject!.owner, announced]).toEqual(['new', ['p1']]);
});

test('the place chosen last holds, in whatever order the answers come', async () => {
  await state.onApplicationStarted();
  await settle();
  state.setParentsByPath('/p1:PROJECT/f1:FOLDER/f2:FOLDER');
  expect([state.getCurrentProjectId(), state.getCurrentParentId(), state.getCurrentParentType()]).toEqual([
    'p1',
    'f2',
    'folder',
  ]);
  state.setCurrentProjectId('p2');
  await settle();
  asked.get('p2')!.resolve(entity('p2'));
  asked.get('p1')!.resolve(entity('p1'));
  await settle();
  expect(state.currentProject!.id).toBe('p2');

  state.setCurrentFolderId(null);
  state.setParentsByPath('/');
  expect([state.getCurrentParentId(), state.currentParentType]).toEqual(['p2', 'project']);
});

test('a project that changes while it is being entered is still announced', async () => {
  await state.onApplicationStarted();
  await settle();
  state.setCurrentProjectId('p1');
  bus.trig(ProjectEntriesEvents.onProjectUpdated, { id: 'p1' });
  await settle();
  asked.get('p1')!.resolve(entity('p1'));
  await settle();
  expect(announced).toEqual([null, 'p1']);
});

test.each([
  ['a project above', 'house', '/', '/house:PROJECT'],
  ['the current project', 'flat', '/town:PROJECT', '/town:PROJECT'],
  ['another project', 'use', '/', '/site:PROJECT/house:PROJECT'],
])('the paths of the place after a move of %s', async (_, id, ancestry, expected) => {
  await state.onApplicationStarted();
  state.setParentsByPath('/flat:PROJECT/f:FOLDER');
  await settle();
  asked.get('flat')!.resolve(entity('flat', '/site:PROJECT/house:PROJECT'));
  asked.get('f')!.resolve(entity('f', '/site:PROJECT/house:PROJECT/flat:PROJECT'));
  await settle();
  bus.trig(ProjectEntriesEvents.onProjectUpdated, { id, ancestry });
  expect([state.currentProject!.ancestry, state.currentFolder!.ancestry]).toEqual([
    expected,
    `${expected}/flat:PROJECT`,
  ]);
});

test('an answer that is older than a move above the project does not undo it', async () => {
  await state.onApplicationStarted();
  state.setCurrentProjectId('flat');
  await settle();
  bus.trig(ProjectEntriesEvents.onProjectUpdated, { id: 'house', ancestry: '/town:PROJECT' });
  asked.get('flat')!.resolve(entity('flat', '/site:PROJECT/house:PROJECT'));
  await settle();
  expect(state.currentProject!.ancestry).toBe('/town:PROJECT/house:PROJECT');
});

test('no project without a user or an answer', async () => {
  const notices: string[] = [];
  const restore = notify.fill((_, key) => void notices.push(key));
  await state.onApplicationStarted();
  state.setCurrentProjectId('p1');
  await settle();
  asked.get('p1')!.reject({ code: 1000 });
  await settle();
  restore();
  expect([notices, announced]).toEqual([['system.checkServConn'], [null, null]]);

  isLoggedIn = false;
  state.setCurrentProjectId('p2');
  await settle();
  expect([asked.has('p2'), announced]).toEqual([false, [null, null, null]]);
});

test('a logout leaves the project, so that the next user has none', async () => {
  await state.onApplicationStarted();
  state.setCurrentProjectId('p1');
  await settle();
  asked.get('p1')!.resolve(entity('p1'));
  await settle();
  isLoggedIn = false;
  bus.trig(CalverinEvents.onLogout);
  expect([state.getCurrentProjectId(), state.currentProject]).toEqual([null, null]);
});
