import { expect, test, vi } from 'vitest';
import { WebSocket } from 'ws';
import { text } from '~/data/core/entity/fields';
import { BaseEventParser } from '~/data/sync/BaseEventParser';
import { connect, type Connection } from '../http/connect.ts';
import { serveForTests } from '../serveForTests.ts';
import { idOf } from '../sample/idOf.ts';
import type { ServerEvent } from '~/data/sync/ServerEvent';

const server = await serveForTests();
const space = `${server.url}/s/events`;

/** The messages that a user's socket has received so far. */
async function listen({ token }: Pick<Connection, 'token'>, appInstanceId: string): Promise<ServerEvent[][]> {
  const query = `uniqId=1&accessToken=${token}&type=user&appInstanceId=${appInstanceId}&device=linux`;
  const socket = new WebSocket(`${space.replace('http', 'ws')}/ws/events?${query}`);
  const messages: ServerEvent[][] = [];
  socket.on('message', (data: Buffer) => messages.push(JSON.parse(data.toString())));
  await new Promise((resolve, reject) => socket.on('open', resolve).on('error', reject));
  return messages;
}

const crack = idOf('task 0');
const patchOf = (fields: object) => ({
  ids: [crack],
  patch: Object.entries(fields).map(([field, value]) => ({ op: 'add', path: `/${field}`, value })),
});

test('a write reaches those who may read the element, and is replayed to who was away', async () => {
  const [orlova, petrov, nair] = await Promise.all(['orlova', 'petrov', 'guest'].map((name) => connect(space, name)));
  const [seen, unseen] = [await listen(petrov!, 'phone'), await listen(nair!, 'other')];
  await orlova!.send('PATCH', '/nrs/task', patchOf({ title: '1.10', important: false }));

  await vi.waitFor(() => expect(seen).toHaveLength(1));
  const [event] = seen[0]!;
  expect(event).toMatchObject({ eventType: 'UPDATE', objectType: 'task', objectId: crack, initiator: orlova!.userId });
  expect(event!.changes, 'texts stand bare').toContainEqual({ field: 'title', value: '1.10' });
  expect(event!.changes).toContainEqual({ field: 'important', value: 'false' });

  await orlova!.send('PATCH', '/nrs/task', patchOf({ title: 'a' }));
  await orlova!.send('PATCH', '/nrs/task', patchOf({ title: 'b' }));
  const late = await listen(petrov!, 'tablet');
  await petrov!.read(`/event/synchronization?lastId=${event!.id}&appInstanceId=tablet`);
  await vi.waitFor(() => expect(late).toEqual([seen.slice(1).flat()]));
  expect(late[0]).toHaveLength(2);
  expect(unseen).toEqual([]);
});

test('taking a role away is told and ends the right', async () => {
  const [admin, clarke] = [await connect(space, 'admin'), await connect(space, 'clarke')];
  const seen = await listen(clarke, 'web');
  const [project] = await clarke.read('/project?name=ЖК «Речной»');
  const order = { projectId: project!.id, roleId: idOf('role inspectors'), userIds: [] };
  await admin.send('POST', '/nrs/permission', order);

  await vi.waitFor(() => expect(seen.flat().map(({ eventType }) => eventType)).toEqual(['DELETE', 'ASSIGNMENT']));
  expect(seen[1]![0]!.changes).toContainEqual({ field: 'removedUserIds', value: JSON.stringify([clarke.userId]) });
  expect(await clarke.read('/project?name=ЖК «Речной»')).toEqual([]);
});

test('the events of a comment are found below its task after the task has moved', async () => {
  const admin = await connect(space, 'admin');
  const [task] = await admin.read(`/task?ids=${idOf('task 11')}`);
  const { body } = await admin.send('POST', '/nrs/comment', { parentId: task!.id, parentType: 'task', text: 'Dry' });
  const [house] = await admin.read('/project?name=Корпус 2');
  const ancestry = `${house!.ancestry as string}/${house!.id as string}:PROJECT`;
  const patch = [{ op: 'replace', path: '/ancestry', value: ancestry }];
  expect(await admin.send('PATCH', '/nrs/task', { ids: [task!.id], patch })).toMatchObject({ status: 200 });
  const events = await admin.read<ServerEvent[]>(`/event?ancestry=${ancestry}/${task!.id as string}:TASK`);
  expect(events.map(({ objectId }) => objectId)).toEqual([(body as { id: string }).id]);
});

test('a phone that has stored no event of the platform begins with the newest one of its user', async () => {
  const admin = await connect(space, 'admin');
  for (const name of ['first', 'second']) await admin.send('POST', '/platform/tags', { name });
  const answer = await admin.send(
    'GET',
    `/platform/eventstorage/event?initiator=${admin.userId}&sort=createDate&limit=1`,
  );
  expect(answer.body).toMatchObject([{ changes: expect.arrayContaining([{ field: 'name', value: 'second' }]) }]);
});

test('a socket without a valid token is refused', async () => {
  await expect(listen({ token: 'wrong' }, 'web')).rejects.toThrow('401');
});

test.each(['"ЖК Речной"', 'null', ' null ', '""', '"ЖК" Речной', '1.10', 'true'])(
  'the app reads the title %s as it was written',
  async (title) => {
    const admin = await connect(space, 'admin');
    await admin.send('PATCH', '/nrs/task', patchOf({ title }));
    const events = await admin.read<ServerEvent[]>(`/event?objectId=${crack}`);
    expect(new BaseEventParser(() => ({ title: text })).parseEvent(events.at(-1)!).data).toMatchObject({ title });
  },
);
