import { expect, test } from 'vitest';
import { BaseApiService } from '~/server/rest/BaseApiService';
import { CommandType } from '~/vocabulary/CommandType';
import type { PlainItem } from '../core/entity/PlainItem';
import { RecordingRestService } from '../rest/RecordingRestService.testing';
import { applyPatch } from './applyPatch';
import type { CommandDto, PatchData } from './CommandDto';
import type { CommandHandler, CommandQueue } from './CommandQueue';
import { CommandQueueWriteStrategy } from './CommandQueueWriteStrategy';

function makeWrites(rest: RecordingRestService) {
  const handlers = new Map<CommandType, CommandHandler>();
  const commands: CommandDto[] = [];
  const queue: Pick<CommandQueue, 'push' | 'addHandler'> = {
    push: async (command) => void commands.push(command),
    addHandler: (_, action, handler) => (handlers.set(action, handler), queue as CommandQueue),
  };
  const writes = new CommandQueueWriteStrategy(new BaseApiService(rest, '/form'), 'form', queue, { log() {} });
  const sendUpdates = async () => {
    for (const { data } of commands) await handlers.get(CommandType.UPDATE)!(data as never, []);
  };
  return { writes, sendUpdates };
}

test('a stored change sets or empties its members, whether the server still has them or not', async () => {
  const rest = new RecordingRestService();
  const { writes, sendUpdates } = makeWrites(rest);
  const before = { id: 'i', title: 'old', data: { volume: 1, remarks: 'x' } };
  await writes.update(before, { id: 'i', title: 'new', data: { remarks: 'x' } });
  await sendUpdates();
  const patch = [
    { op: 'add', path: '/title', value: 'new' },
    { op: 'add', path: '/data/volume', value: null },
    { op: 'remove', path: '/data/volume' },
  ];
  expect(rest.bodies).toEqual([{ ids: ['i'], patch }]);
});

test('two phones that begin the same group of a form without a network both keep their answers', async () => {
  const before = { id: 'i', data: { common: { title: 'Roof' } } };
  let stored: PlainItem = before;
  const rest = new RecordingRestService((request, body) => {
    if (request.startsWith('PATCH')) stored = applyPatch(stored, (body as PatchData).patch);
    return [stored];
  });
  const { writes, sendUpdates } = makeWrites(rest);
  for (const answers of [
    { 'access.1': 'yes', 'access.2': 'no' },
    { 'access.2': 'yes', 'fire.1': 'no' },
  ]) {
    await writes.update(before, { ...before, data: { ...before.data, points: answers } });
  }
  await sendUpdates();
  expect(stored.data).toEqual({
    common: { title: 'Roof' },
    points: { 'access.1': 'yes', 'access.2': 'yes', 'fire.1': 'no' },
  });
});
