/*
 * Tests the controllers, services and entities of projects, folders, plans, sheets and favourites.
 * Actions run against a recording REST service, and the tests compare the requests, their bodies
 * and the keys of the notices shown to the user. Before each test the service, the bus and the
 * list of notices are made anew; a test changes the server's behaviour by replacing `answer`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { isRestoreMode } from '~/kernel/ports/isRestoreMode';
import { notify } from '~/kernel/ports/notify';
import { MAY_BE_CREATED, NO_CONNECTION_CODE } from '~/server/rest/failures/RequestFailure';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { type ContextGround, StandardContext } from '~/data/core/StandardContext';
import { ArchiveServiceClass } from '~/data/rest/ArchiveServiceClass';
import { RecordingRestService } from '~/data/rest/RecordingRestService.testing';
import { ApplicationState } from '~/access/ApplicationState';
import { PermissionCollection } from '~/access/PermissionCollection';
import { FavoriteContextClass } from './favorite/FavoriteContextClass';
import { FolderContextClass } from './folder/FolderContextClass';
import { Plan } from './plan/Plan';
import { PlanContextClass } from './plan/PlanContextClass';
import { PlanService } from './plan/PlanService';
import { Project } from './project/Project';
import { ProjectContextClass } from './project/ProjectContextClass';
import { Sheet } from './sheet/Sheet';
import { SheetContextClass } from './sheet/SheetContextClass';
import { SheetService } from './sheet/SheetService';

let answer: () => unknown;
let rest: RecordingRestService;
let ground: ContextGround;
let notices: string[];
let restoreNotify: () => void;

beforeEach(() => {
  answer = () => [{ id: 'a', name: 'Old' }];
  // The wrapper reads `answer` at each request, so replacing it later takes effect.
  rest = new RecordingRestService(() => answer());
  ground = { restService: rest, archive: new ArchiveServiceClass(rest), bus: new EventBus('places-test') };
  notices = [];
  // Collects the keys of the notices instead of showing them. Filling the port returns the
  // function that undoes it, which has to run after each test.
  restoreNotify = notify.fill((_, key) => void notices.push(key));
});

afterEach(() => {
  restoreNotify();
  vi.restoreAllMocks();
});

/**
 * These build a new context at each call, because `ground` is replaced before every test.
 */
const projects = () => new StandardContext(ProjectContextClass, ground).controller();
const folders = () => new StandardContext(FolderContextClass, ground).controller();
const plans = () => new StandardContext(PlanContextClass, ground).controller();
const sheets = () => new StandardContext(SheetContextClass, ground).controller();
const favorites = () => new StandardContext(FavoriteContextClass, ground);
/**
 * The body expected for a change of one field of the item "a".
 */
const patchOf = (path: string, value: unknown, op = 'replace') => ({ ids: ['a'], patch: [{ op, path, value }] });

test.each([
  ['sheet', 'create', "Error! Can't create sheet(s)"],
  ['sheet', 'remove', "Error! Can't remove sheet(s)"],
  ['sheet', 'erase', "Error! Can't erase sheet(s)"],
  ['sheet', 'restore', "Error! Can't restore sheet(s)"],
  ['plan', 'create', "Error! Can't create plan. Please, use addNewPlan method"],
] as const)('a %s refuses to %s', async (name, write, refusal) => {
  const Service = name === 'plan' ? PlanService : SheetService;
  // The first argument is an empty object, as the refusal has to come before anything is sent; the
  // empty list of requests checks that.
  const service = new Service({} as never, ground.archive, name);
  await expect(service[write](['a'] as never)).rejects.toThrow(refusal);
  expect(rest.requests).toEqual([]);
});

// The stored record has a name but no options. So a new name replaces the old one, while the
// options are added as a whole.
test.each<[string, () => Promise<unknown>, string, unknown]>([
  ['a renamed plan', () => plans().updatePlan('a', 'New'), 'PATCH /plan', patchOf('/name', 'New')],
  ['a renamed folder', () => folders().updateFolder('a', 'New'), 'PATCH /folder', patchOf('/name', 'New')],
  [
    'the options of a sheet',
    () => sheets().updateOptions('a', { scale: 100, planUnits: 'mm' }),
    'PATCH /sheet',
    patchOf('/options', { scale: 100, planUnits: 'mm' }, 'add'),
  ],
  ['a copied plan', () => plans().clonePlan('a', 'b'), 'POST /plan/copy', { destination: ['b'], source: ['a'] }],
  [
    'a favourite, removed by its path',
    () => favorites().controller().remove('/a:PLAN'),
    'DELETE /favorite',
    ['/a:PLAN'],
  ],
  [
    'a favourite, sought by its path',
    () => favorites().query().isExist('/a:PLAN'),
    'GET /favorite?ancestry=/a:PLAN&offset=0',
    undefined,
  ],
])('%s', async (_, act, request, body) => {
  await act();
  // Only the last request counts, since an update may first read the stored record to work out its
  // patch.
  expect([rest.requests.at(-1), rest.bodies.at(-1)]).toEqual([request, body]);
});

test.each([
  ['an imported schedule', () => projects().importMpp('a', new Blob())],
  ['a copied plan', () => plans().clonePlan('a', 'b')],
])('%s that is not answered in time may have been made', async (_, act) => {
  const send = vi.spyOn(rest, 'cancelableRequest');
  await act();
  // The long timeout and its message are part of the request itself. The second half of the test
  // covers the other way to the same message: the connection breaks although the check says the
  // device is online.
  expect(send.mock.lastCall![0]).toMatchObject({ timeout: 60_000, timeoutErrorMessage: MAY_BE_CREATED });
  answer = () => Promise.reject({ code: NO_CONNECTION_CODE, message: 'Network Error' });
  vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(true);
  await expect(act()).rejects.toMatchObject({ message: MAY_BE_CREATED });
});

// The optional last value is the scale that the server already has.
test.each([
  [
    'added if the server has none',
    { scale: 100, planUnits: 'mm' },
    [{ op: 'add', path: '/options/scale', value: 100 }],
  ],
  [
    'left out if it is the default',
    { scale: 1, planUnits: 'm' },
    [{ op: 'replace', path: '/options/planUnits', value: 'm' }],
  ],
  ['replaced if the server has one', { scale: 5 }, [{ op: 'replace', path: '/options/scale', value: 5 }], 7],
])('the scale of a sheet is %s', async (_, options, patch, scale?: number) => {
  // Without a stored scale the record has only planUnits "mm". Then 100 is added and the unchanged
  // "mm" is left out, while a scale of 1, the default, is not sent at all. With 7 stored, 5
  // replaces it.
  answer = () => [{ id: 'a', options: scale ? { scale } : { planUnits: 'mm' } }];
  await sheets().updateOptions('a', options);
  expect(rest.bodies.at(-1)).toEqual({ ids: ['a'], patch });
});

// The last case has the right but neither a selection nor the normal mode, and expects only the
// notice about the mode. So the archive is checked before the empty selection.
test.each([
  ['goes to the server', ['ancestry:update'], ['a'], false, ['PATCH /project'], []],
  ['needs a right', ['project:update'], ['a'], false, [], ['project.access.no-move']],
  ['needs something to move', ['ancestry:update'], [], false, [], ['move.work.emptySelection']],
  ['is refused in the archive', ['ancestry:update'], [], true, [], ['move.work.wrongMode']],
])('a move %s', async (_, policies, ids, isArchiveShown, requests, expected) => {
  vi.spyOn(PermissionCollection, 'getResultPolicyByPath').mockReturnValue(new Set(policies));
  const restore = isRestoreMode.fill(() => isArchiveShown);
  await projects().moveItems(ids.map((id) => ({ id })));
  // Undone before the expectations, so that a failing one cannot leave the archive mode on for
  // later tests.
  restore();
  expect([rest.requests, notices]).toEqual([requests, expected]);
  // No destination is given, so the item moves to the root, "/".
  if (requests.length) expect(rest.bodies).toEqual([patchOf('/ancestry', '/')]);
});

// None of the three calls may reject, as an awaited rejection would fail the test; each failure
// has to end up as a notice.
test('what nobody waits for shows its failures itself', async () => {
  answer = () => Promise.reject(Object.assign(new Error('Name is taken'), { code: 127 }));
  const online = vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(true);
  await projects().cloneItems(['a'], true);
  // A firewall ends a request that is silent for long, while the server goes on copying the building.
  answer = () => Promise.reject({ code: NO_CONNECTION_CODE, message: 'Network Error' });
  // The device counts as online, so the lost answer means that the copy may exist, and the notice
  // says so instead of reporting a failure.
  await projects().cloneItems(['a'], true);
  // Offline, the call stops before sending: three calls give three notices but only two requests.
  online.mockReturnValue(false);
  await projects().cloneItems(['a']);
  expect(notices).toEqual(['Name is taken', MAY_BE_CREATED, 'system.checkServConn']);
  expect(rest.requests).toEqual(['POST /project/copy', 'POST /project/copy']);
});

test('a new folder lies where the user is', async () => {
  // No current parent is set yet, so the folder has nowhere to go and nothing is sent.
  await expect(folders().addNewFolder('Drawings')).rejects.toThrow("can't create folder in root level");
  expect(rest.requests).toEqual([]);
  // Both the id and the type of the parent are needed, as the request carries the two.
  vi.spyOn(ApplicationState, 'getCurrentParentId').mockReturnValue('f');
  vi.spyOn(ApplicationState, 'getCurrentParentType').mockReturnValue('folder');
  await folders().addNewFolder('Drawings');
  expect(rest.bodies).toEqual([{ name: 'Drawings', parentId: 'f', parentType: 'folder' }]);
});

test('what is derived from a record, and what is not made up for it', () => {
  // The project is the nearest one in the ancestry: q rather than p, with the folder f passed
  // over. The name stands in for the missing file name.
  const plan = EntityMapper.toDomainEntity(Plan, { id: 'a', name: 'Roof', ancestry: '/p:PROJECT/q:PROJECT/f:FOLDER' });
  expect(plan).toMatchObject({ originalFileName: 'Roof', projectId: 'q' });
  plan.status = 'TOO_MANY_SHEETS';
  // The key of the message is the status in camel case, so TOO_MANY_SHEETS becomes tooManySheets.
  expect(plan.statusMessage).toBe('planStatus.tooManySheets');

  // Stored options are completed, not replaced: "mm" stays and the missing scale becomes 1.
  const sheet = EntityMapper.toDomainEntity(Sheet, { id: 'a', options: { planUnits: 'mm' } });
  expect(sheet.options).toEqual({ planUnits: 'mm', scale: 1 });

  // Only a project made with `new` starts with 28_800_000; one mapped from a record without a time
  // keeps undefined, so the two can be told apart.
  const project = EntityMapper.toDomainEntity(Project, { id: 'a', attributes: { name: 'x' } });
  // Without a time of its own a project takes that of its parent.
  expect([project.notifyTime, new Project().notifyTime]).toEqual([undefined, 28_800_000]);
  // Setting null reads back as an empty object, so callers can look up an attribute without a
  // check.
  project.attributes = null;
  expect(project.attributes).toEqual({});
});
