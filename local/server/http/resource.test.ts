import { beforeEach, expect, test } from 'vitest';
import { connect, type Connection } from './connect.ts';
import { serveForTests } from '../serveForTests.ts';
import { idOf } from '../sample/idOf.ts';

const server = await serveForTests();
let space: string;
let admin: Connection;
let count = 0;

beforeEach(async () => {
  space = `${server.url}/s/resource-${count++}`;
  admin = await connect(space, 'admin');
});

const one = async (path: string, reader = admin) => (await reader.read(path))[0]!;
const pathOf = ({ id, type, ancestry }: Record<string, unknown>) =>
  `${ancestry === '/' ? '' : (ancestry as string)}/${id as string}:${(type as string).toUpperCase()}`;

test.each([
  [
    'a field, numbers in texts, a cut',
    '/task?state=verified&sort=code:cba&withNumericOrdering=true&limit=2&offset=1',
    ['Заменить разбитый стеклопакет', 'Раковины в бетоне плиты'],
  ],
  [
    'a limit of 0 means all',
    '/task?important=true&limit=0&sort=dueDate:abc',
    ['Ограждение лестничного марша не закреплено', 'Трещина в штукатурке у лифтового холла'],
  ],
  ['a text that contains', '/task/find?titleOrCode=TRAY', ['Cable tray clashes with the duct at grid C/4']],
  [
    'reserved characters, escaped',
    `/task/find?title=${encodeURIComponent('<правая> & порог')}`,
    ['Дверь Д-7 <правая> & порог: зазор "12 мм"'],
  ],
  ['a bound leaves out what has no value', '/task/find?state=verified&dueDate.lt=9999999999999', []],
  ['the archive on request', '/project?includeArchived=true&name=Школа на 825 мест', ['Школа на 825 мест']],
  ['nothing below an archived element', '/plan?name=План 1 этажа (2023)', []],
])('lists by conditions: %s', async (_, path, expected) => {
  expect((await admin.read(path)).map(({ title, name }) => title ?? name)).toEqual(expected);
});

test('a repeated POST makes one record and one event', async () => {
  const project = await one('/project?name=Корпус 2');
  const folder = { id: 'f0f0f0f0f0f0f0f0f0f0f0f0', name: 'ОВ', parentId: project.id, parentType: 'project' };
  const first = await admin.send('POST', '/nrs/folder', folder);
  expect(first.body).toMatchObject({ id: folder.id, ancestry: pathOf(project), owner: admin.userId });
  expect(await admin.send('POST', '/nrs/folder', folder)).toEqual(first);
  expect(await admin.read(`/event?objectId=${folder.id}`)).toHaveLength(1);
});

test('a comment that was written offline keeps its date', async () => {
  const comment = { parentId: idOf('task 11'), parentType: 'task', text: 'Dry', createdDate: 1_700_000_000_000 };
  expect((await admin.send('POST', '/nrs/comment', comment)).body).toMatchObject({ createdDate: comment.createdDate });
});

test('a moved project takes everything below it and the rights on it along', async () => {
  const manager = await connect(space, 'petrov');
  const [house, quay] = [await one('/project?name=Корпус 1'), await one('/project?name=North Quay Business Centre')];
  const tasksBefore = await admin.read(`/task?parentPath=${pathOf(house)}`);
  const move = (ancestry: string) =>
    admin.send('PATCH', '/nrs/project', {
      ids: [house.id],
      patch: [{ op: 'replace', path: '/ancestry', value: ancestry }],
    });

  expect((await move(`${pathOf(house)}`)).status, 'into itself').toBe(400);
  expect((await move('/ffffffffffffffffffffffff:PROJECT')).status, 'to nowhere').toBe(404);
  expect((await move(pathOf(quay))).status).toBe(200);
  const tasksAfter = await admin.read(`/task?parentPath=${pathOf(quay)}/${house.id as string}:PROJECT`);
  expect(tasksAfter.map(({ id }) => id)).toEqual(tasksBefore.map(({ id }) => id));
  expect(await one(`/project?ids=${house.id as string}`, manager)).toMatchObject({ ancestry: pathOf(quay) });
});

test('archived elements come back, erased ones do not', async () => {
  const folder = await one('/folder?name=АР — архитектурные решения');
  const plans = `/plan?parentPath=${pathOf(folder)}`;
  const ids = [folder.id];
  const before = await admin.read(plans);
  await admin.send('DELETE', '/nrs/folder', ids);
  expect(await admin.read(plans)).toEqual([]);
  const { archivedDate, archiveInitiator } = await one(`/folder?ids=${folder.id as string}&includeArchived=true`);
  const archivedAlong = await one(`/plan?ids=${before[0]!.id as string}&includeArchived=true`);
  expect(archivedAlong).toEqual({ ...before[0], archivedDate, archiveInitiator });
  await admin.send('POST', '/nrs/archive/restore', { ids, type: 'folder' });
  expect(await admin.read(plans)).toEqual(before);
  await admin.send('POST', '/nrs/archive/erase', { ids, type: 'folder' });
  expect(await admin.read(`${plans}&includeArchived=true`)).toEqual([]);
});

const [crack, tile] = [idOf('task 0'), idOf('task 3')];
const stateOf = (id: string, value: string) => ({ ids: [id], patch: [{ op: 'replace', path: '/state', value }] });
const widerRights = {
  ids: [idOf(`permission ${idOf('petrov@monolit.example')} / `)],
  patch: [{ op: 'add', path: '/policy/-', value: 'task:delete' }],
};

test.each([
  ['guest, without rights on tasks, lists none', 'guest', 'GET', '/task', undefined, 200],
  ['guest may not create', 'guest', 'POST', '/project', { name: 'x' }, 403],
  ['the foreman completes what is assigned to him', 'petrov', 'PATCH', '/task', stateOf(crack, 'completed'), 200],
  ['but does not verify it', 'petrov', 'PATCH', '/task', stateOf(crack, 'verified'), 403],
  ["nor removes another's", 'petrov', 'DELETE', '/task', [tile], 403],
  ['nor widens his own rights', 'petrov', 'PATCH', '/permission', widerRights, 403],
  ['the inspector verifies', 'clarke', 'PATCH', '/task', stateOf(crack, 'verified'), 200],
  ['but does not erase', 'clarke', 'POST', '/archive/erase', { ids: [tile], type: 'task' }, 403],
])('rights: %s', async (_, login, method, path, order, status) => {
  const answer = await (await connect(space, login)).send(method, `/nrs${path}`, order);
  expect(answer.status).toBe(status);
  if (method === 'GET') expect(answer.body).toEqual([]);
});

test.each([
  ['guest', '/hooks', 403],
  ['orlova', '/hooks', 403],
  ['guest', '/views', 403],
  ['admin', '/hooks', 200],
])("%s writes %s, which hold code for other people's apps: %i", async (login, path, status) => {
  const { id } = (await admin.send('POST', `/platform${path}`, {})).body as { id: string };
  const user = await connect(space, login);
  const ancestry = pathOf(await one('/project?name=Корпус 1'));
  const answers = [
    await user.send('POST', `/platform${path}`, { ancestry }),
    await user.send('PATCH', `/platform${path}`, { ids: [id], patch: [{ op: 'add', path: '/function', value: '0' }] }),
    await user.send('DELETE', `/platform${path}`, [id]),
    await user.send('GET', `/platform${path}`),
  ];
  expect(answers.map((answer) => answer.status)).toEqual([status, status, status, 200]);
});

test.each(['permission', 'assignment', 'user'])('a right on one project creates no global %s', async (objectType) => {
  const url = `${server.url}/s/global-${objectType}`;
  const ancestry = pathOf(await one('/project?name=Корпус 1'));
  const createAs = async (login: string) => {
    const user = await connect(url, login);
    const fields = { ancestry, path: '/', userId: user.userId, policy: 'trash:erase' };
    const changes = Object.entries(fields).map(([field, value]) => ({ field, value }));
    const data = { eventType: 'CREATE', objectType, objectId: login, changes };
    return (await user.send('POST', '/rs/commands', { id: login, data })).body;
  };
  expect([await createAs('orlova'), await createAs('admin')]).toMatchObject([{ code: 129 }, { code: 0 }]);
});
