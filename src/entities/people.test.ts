/*
 * Tests users, assignments, organisations, permissions and contracts together against a small
 * imitation of the server. Each test gets a fresh recording service, and the contexts built on it
 * replace those that DomainContextProvider would give, so that code which looks up a context by
 * type reaches the same records. The current user is ann unless a test changes that.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { type ContextGround, StandardContext } from '~/data/core/StandardContext';
import { ArchiveServiceClass } from '~/data/rest/ArchiveServiceClass';
import { RecordingRestService } from '~/data/rest/RecordingRestService.testing';
import { AssignmentContextClass } from './assignment/AssignmentContextClass';
import { AssignmentUtilsClass } from './assignment/AssignmentUtils';
import { Contract } from './contract/Contract';
import { ContractContextClass } from './contract/ContractContextClass';
import { OrganizationContextClass } from './organization/OrganizationContextClass';
import { PermissionContextClass } from './permission/PermissionContextClass';
import { ProjectContextClass } from './project/ProjectContextClass';
import { UserCollection } from './user/UserCollection';
import { UserContextClass } from './user/UserContextClass';
import { UserUtils } from './user/UserUtils';

/**
 * The tower lies in the town and the mall is beside it. Ann is assigned to both town and tower,
 * which tests for duplicates, while dan belongs only to the mall and must not appear for the
 * tower.
 */
const TOWN = '/town:PROJECT';
const onServer: Readonly<Record<string, readonly { id: string; [field: string]: unknown }[]>> = {
  '/project': [{ id: 'tower', ancestry: TOWN }],
  '/assignment': [
    { id: '1', roleId: 'boss', path: TOWN, userIds: ['ann'] },
    { id: '2', roleId: 'crew', path: `${TOWN}/tower:PROJECT`, userIds: ['ben', 'ann', 'cat'] },
    { id: '3', roleId: 'crew', path: `${TOWN}/mall:PROJECT`, userIds: ['dan'] },
  ],
  '/user': [
    { id: 'ann', organizationId: 'main' },
    { id: 'ben', organizationId: 'gone' },
    { id: 'cat', organizationId: 'main' },
  ],
  '/organization': [{ id: 'main' }, { id: 'gone', archivedDate: 1 }],
};

/**
 * Answers a recorded line such as "GET /user?ids=ann": the part after the space is parsed as an
 * address, for which URL needs a base. Without ids all records of the path match, an unknown path
 * gives an empty list, and archived records appear only when includeArchived is present.
 */
function read(request: string): unknown {
  const { pathname, searchParams } = new URL(request.split(' ')[1]!, location.origin);
  const ids = searchParams.get('ids')?.split(',');
  return (onServer[pathname] ?? []).filter(
    ({ id, archivedDate }) => (ids?.includes(id) ?? true) && (!archivedDate || searchParams.has('includeArchived')),
  );
}

/**
 * Looked up anew at each request, so a test can replace it after the service has been built.
 */
let answer: (request: string) => unknown;
let rest: RecordingRestService;
let ground: ContextGround;

const users = () => new StandardContext(UserContextClass, ground);
const permissions = () => new StandardContext(PermissionContextClass, ground);

beforeEach(() => {
  answer = read;
  rest = new RecordingRestService((request) => answer(request));
  ground = { restService: rest, archive: new ArchiveServiceClass(rest), bus: new EventBus('people-test') };
  const contexts = [
    users(),
    new StandardContext(ProjectContextClass, ground),
    new StandardContext(AssignmentContextClass, ground),
    new StandardContext(OrganizationContextClass, ground),
  ];
  // Gives undefined for a type outside these four.
  const byType = (name: string) => contexts.find((context) => context.name === name);
  vi.spyOn(DomainContextProvider, 'byType').mockImplementation(byType as typeof DomainContextProvider.byType);
  vi.spyOn(CurrentUser, 'getUserId').mockReturnValue('ann');
});

// Loaded users are held in a collection shared by the tests, so without this a later test would
// send fewer requests than it expects.
afterEach(() => {
  vi.restoreAllMocks();
  UserCollection.cleanUsers();
});

test('the members of a project are those assigned to it and above it, each once', async () => {
  const members = new AssignmentUtilsClass(ground.bus);
  await members.initAssignments();
  // The town gives ann, the tower ben, ann and cat; ann's second entry is dropped.
  expect(await members.getAllAssignedUserIds('tower')).toEqual(['ann', 'ben', 'cat']);
  expect(await members.getAllAssignedUserIds('tower', 'boss')).toEqual(['ann']);
  expect(await members.getUserRoleIds('tower', 'ann')).toEqual(['boss', 'crew']);
  // Ann and cat share one organisation, so three members give two ids. The archived one is listed
  // too.
  expect(await members.getAssignedOrganizationIds('tower')).toEqual(['main', 'gone']);
  expect(await members.getAllAssignedUserIds('unknown')).toEqual([]);
});

test('users are read once, and not kept for whoever has logged in meanwhile', async () => {
  await UserUtils.getUsersByIds(['ann']);
  await UserUtils.getUsersByIds(['ben', 'ann']);
  await UserUtils.getUsersByIds(['ben', 'ann']);
  // The second call asks only for ben, since ann is known, and the third asks for nothing.
  expect(rest.requests).toEqual(['GET /user?ids=ann', 'GET /user?ids=ben']);

  const late = UserUtils.getUsersByIds(['cat']);
  // The user changes after the request has started but before its answer is awaited, so cat
  // arrives for somebody who is no longer current.
  vi.mocked(CurrentUser).getUserId.mockReturnValue('dan');
  await late;
  expect(UserUtils.getUserById('cat')).toBeUndefined();
});

test('an archived organisation is found, although the server leaves it out unless asked; several are read together', async () => {
  await UserUtils.getUsersByIds(['ann', 'ben']);
  // Drops the request for the users, so that only those for organisations are counted below.
  rest.requests.length = 0;
  // Ann leads to "main" and ben to "gone", which is archived. The unknown user has no organisation
  // to check and gives false. Starting all three at once is what lets them share one request.
  const answers = await Promise.all(['ann', 'ben', 'unknown'].map((id) => UserUtils.isUserOrgDeleted(id)));
  expect(answers).toEqual([false, true, false]);
  expect(rest.requests).toHaveLength(1);
});

// The second value lists the expected calls, each as its list of arguments: one call for ann, who
// is logged in, and none for ben.
test.each([
  ['ann', [[{ accessToken: 'new token' }]]],
  ['ben', []],
])('a token in the answer to the new password of %s is taken only when it is mine', async (id, taken) => {
  answer = () => 'new token';
  const updateUserFields = vi.spyOn(CurrentUser, 'updateUserFields');
  await users().controller().changePassword({ id, password: 'secret' });
  expect(rest.bodies).toEqual([{ ids: [id], patch: [{ op: 'replace', path: '/password', value: 'secret' }] }]);
  expect(updateUserFields.mock.calls).toEqual(taken);
});

// The limit passed in must not appear in the request, or rights beyond the first would be missing.
test('permissions are those of the current user, all of them', async () => {
  await permissions()
    .query()
    .getAll({ pagination: { limit: 1 } });
  expect(rest.requests).toEqual(['GET /permission?userId=ann']);
});

// The town counts because it stands in the ancestry of the tower. A contract without objects
// covers nothing.
test.each([
  [['tower'], true],
  [['town'], true],
  [['mall'], false],
  [undefined, false],
])('a contract for %j covers the tower: %s', async (objectIds, expected) => {
  const contract = EntityMapper.toDomainEntity(Contract, { id: 'c', objectIds });
  const contracts = new StandardContext(ContractContextClass, ground).query();
  expect(await contracts.isContractAvailable('tower', contract)).toBe(expected);
});
