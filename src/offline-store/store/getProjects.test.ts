import { expect, test } from 'vitest';
import { getProjects } from './getProjects';

const LOG = '/commands/read/user/me?lastCommandId=';
const ANSWERS: Record<string, object> = {
  '/manifest/': { id: 'm', firstChunkId: 'a', lastCommandId: '1' },
  '/manifest/m/chunk/a': { nextChunkId: 'b', structures: [{ id: 'x', type: 'plan' }], favorites: { plan: ['x'] } },
  '/manifest/m/chunk/b': {
    structures: [null, { id: 'p', type: 'project' }],
    users: [{ id: 'u' }, null],
    favorites: { plan: ['y'] },
  },
  [`${LOG}1`]: { commands: [{ id: '2' }], lastCommandId: '2' },
  [`${LOG}2`]: { commands: [{ id: '3' }] },
};

const load = (answers: typeof ANSWERS) =>
  getProjects('me', async <T>(path: string) => (answers[path] as T) ?? Promise.reject(new Error(path)));

test('joins the chain of chunks, and reads the log to its end', async () => {
  expect(await load(ANSWERS)).toMatchObject({
    lists: { projects: [{ id: 'x' }, { id: 'p' }], users: [{ id: 'u' }], favorites: [{ plan: ['x', 'y'] }] },
    notProcessedCommands: [{ id: '2' }, { id: '3' }],
    lastCommandId: '3',
  });
});

test.each(Object.keys(ANSWERS))('half a load is none: %s fails', async (failing) => {
  const { [failing]: _, ...others } = ANSWERS;
  await expect(load(others)).rejects.toThrow(failing);
});
