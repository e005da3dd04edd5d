import { expect, test } from 'vitest';
import { connect, type Connection } from '../../http/connect.ts';
import { serveForTests } from '../../serveForTests.ts';

interface Answer<T> {
  code: number;
  response: T;
}

const server = await serveForTests();

const readOlder = async <T>(user: Connection, path: string) =>
  ((await user.send('GET', `/rs${path}`)).body as Answer<T>).response;

interface Chunk {
  structures: { id: string; type: string; text?: string }[];
  users?: object[];
  nextChunkId: string;
}

test('chunks hold what the user may read, once, whatever changes meanwhile', async () => {
  const admin = await connect(`${server.url}/s/busy-chunks`, 'admin');
  const { id, firstChunkId } = await readOlder<{ id: string; firstChunkId: string }>(admin, '/manifest/');
  const [task] = await admin.read('/task?limit=1');
  await admin.send('DELETE', '/nrs/task', [task!.id]);
  // The same user in another browser.
  await readOlder(admin, '/manifest/');

  const chunks: Chunk[] = [];
  for (let next = firstChunkId; next; next = chunks.at(-1)!.nextChunkId) {
    chunks.push(await readOlder(admin, `/manifest/${id}/chunk/${next}`));
  }
  const ids = chunks.flatMap(({ structures }) => structures.map((item) => item.id));
  expect(chunks.length).toBeGreaterThan(1);
  expect(new Set(ids).size).toBe(ids.length);
  expect(ids).toContain(task!.id);

  const guest = await connect(`${server.url}/s/busy-chunks`, 'guest');
  expect((await guest.send('GET', `/rs/manifest/${id}/chunk/0`)).body).toMatchObject({ code: 188 });
  const own = await readOlder<{ id: string }>(guest, '/manifest/');
  const { structures } = await readOlder<Chunk>(guest, `/manifest/${own.id}/chunk/0`);
  const [above, readable, ...others] = structures.filter(({ type }) => type === 'project');
  expect([Object.keys(above!), others]).toEqual([['id', 'type', 'ancestry', 'name'], []]);
  expect(readable).toMatchObject({ ancestry: expect.stringContaining(above!.id), owner: expect.any(String) });
  expect(structures.filter(({ type }) => type === 'task')).toHaveLength(0);
});

test('a command is carried out once, and told to whoever asks what is new', async () => {
  const admin = await connect(`${server.url}/s/older-commands`, 'admin');
  const { lastCommandId } = await readOlder<{ lastCommandId: string }>(admin, '/manifest/');
  const [task] = await admin.read('/task?limit=1');
  const data = { eventType: 'ARCHIVE', objectType: 'task', objectId: task!.id };
  const command = { id: 'c1', userId: admin.userId, type: 'task', data };
  const send = async () => ((await admin.send('POST', '/rs/commands', command)).body as Answer<null>).code;
  expect([await send(), await send()]).toEqual([0, 192]);

  const log = await readOlder<{ commands: object[]; lastCommandId: string }>(
    admin,
    `/commands/read/user/${admin.userId}?lastCommandId=${lastCommandId}`,
  );
  expect(log.commands).toMatchObject([data]);
  const next = await readOlder(admin, `/commands/read/user/${admin.userId}?lastCommandId=${log.lastCommandId}`);
  expect(next).toEqual({ commands: [], lastCommandId: log.lastCommandId });
});
