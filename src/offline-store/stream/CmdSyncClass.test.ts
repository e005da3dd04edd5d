import { deleteDB } from 'idb';
import { expect, test, vi } from 'vitest';
import { StreamEvents } from '~/vocabulary/events/StreamEvents';
import { startQueues } from '../storage/startQueues.testing';
import { CmdSyncClass } from './CmdSyncClass';

const commands = (...ids: string[]) => ids.map((id) => ({ id }));

test('each entry keeps its own commands, also over a restart in the middle of a session', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const phone = { database: `commands-${crypto.randomUUID()}`, items: new Map<string, string>() };
  const start = () => {
    const { world } = startQueues(phone);
    const sync = new CmdSyncClass('plan', { max: 2 }, world, world.snapshots);
    const receive = (entryId: string, ...ids: string[]) =>
      world.bus.trig(StreamEvents.onStreamMessageGet, { entryId, commands: commands(...ids) });
    return { sync, receive };
  };
  const first = start();
  await first.sync.openSession('plan a', commands('1', '2'));
  first.receive('plan b', 'other');
  for (const id of ['2', '3', '4', '5', '6']) first.receive('plan a', id);
  expect([first.sync.getLenOfCmds(), first.sync.getLastCmdId()]).toEqual([6, '6']);

  const second = start();
  expect(await second.sync.openSession('plan b')).toEqual([]);
  second.receive('plan b', '7');
  expect(await second.sync.openSession('plan a')).toEqual(commands('1', '2', '3', '4', '5', '6'));
  expect(await second.sync.openSession('plan b', commands('7'))).toEqual(commands('7'));
  vi.restoreAllMocks();
  globalThis.phoneBridge = undefined;
  await deleteDB(phone.database);
});
