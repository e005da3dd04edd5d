import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { notify } from '~/kernel/ports/notify';
import { translateText } from '~/kernel/ports/translateText';
import { NO_CONNECTION_CODE } from '~/server/rest/failures/RequestFailure';
import { HttpRequest } from '~/server/rest/HttpRequest';
import { CurrentUser } from '~/server/session/CurrentUser';
import { MspTasksCollection } from '~/offline-store/ms-project/MspTasksCollection';
import { Stream } from '~/offline-store/stream/Stream';
import { ActivityApiService } from '../../tasks/history/ActivityApiService';
import { LateEntries } from './LateEntries';
import { MspTaskCommandSender } from './MspTaskCommandSender';

const HOUR_MS = 3_600_000;
const [IMPORTED, BEFORE, ENTERED, AFTER, SENT] = [7, 8, 9, 11, 14].map((hour) => hour * HOUR_MS) as [
  number,
  number,
  number,
  number,
  number,
];

afterEach(() => {
  Stream['queue'].length = 0;
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const event = (createDate: number, field: string, value: number) => ({
  createDate,
  changes: [{ field, value: `${value}` }],
});

test.each([
  ['a newer value stays, and the user is told his last one', [event(AFTER, 'percentComplete', 60)], [{}, {}], 60],
  ['an older one is replaced, and told', [event(BEFORE, 'percentComplete', 60)], undefined, 50, '60%'],
  ['a new import has replaced the older one', [event(IMPORTED - 1, 'percentComplete', 60)], undefined, 50],
  ['the value that he saw is replaced', [event(AFTER, 'percentComplete', 20)], undefined, 50],
  ['his own first value has arrived, without an answer', [event(AFTER, 'percentComplete', 30)], undefined, 50],
  ['another field was changed', [event(AFTER, 'finish', 5)], undefined, 50],
  ['the server refuses to tell', { status: 403 }, undefined, 50],
  ['the connection is lost again', { code: NO_CONNECTION_CODE }, undefined, 50],
])('progress that was entered hours ago: %s', async (_, answer, left, shown, told = left && '50%') => {
  vi.useFakeTimers({ now: ENTERED, toFake: ['Date'] });
  vi.spyOn(CurrentUser, 'getUserId').mockReturnValue('me');
  vi.spyOn(CurrentUser, 'isLoggedIn').mockReturnValue(true);
  const history = Array.isArray(answer) ? Promise.resolve(answer) : Promise.reject(answer);
  const ask = vi.spyOn(ActivityApiService.prototype, 'getActivities');
  ask.mockReturnValue(new HttpRequest(history, () => {}) as never);
  const notices: string[] = [];
  onTestFinished(notify.fill((_variant, text) => void notices.push(text)));
  onTestFinished(translateText.fill((...parts) => parts.join(' ')));
  const bind = vi.spyOn(Stream, 'bindComparison');
  LateEntries.install();
  const [compare] = bind.mock.lastCall!;

  MspTasksCollection.setNewList([{ id: 'a', name: 'Walls', percentComplete: 20, modifiedDate: IMPORTED }]);
  for (const percentComplete of [30, 50]) MspTaskCommandSender.sendUpdateMspTask('a', { percentComplete });
  const [first, second] = Stream.getQueue();
  // Over a weak signal, each entry waits for the one before it.
  vi.setSystemTime(ENTERED + 20_000);
  expect(compare(first!)).toBeUndefined();

  vi.setSystemTime(SENT);
  const isLost = !Array.isArray(answer) && 'code' in answer;
  if (isLost) await expect(compare(first!)).rejects.toBe(answer);
  else expect(await compare(first!)).toBe(!left);
  const content = [first, second].map((item) => (item!.data.data as { content: object }).content);
  expect(content).toEqual(
    (left ?? [{ percentComplete: 30 }, { percentComplete: 50 }]).map((each) => ({ id: 'a', ...each })),
  );
  expect(notices).toEqual(told ? [expect.stringContaining(told)] : []);
  expect(MspTasksCollection.getItemById('a')!.percentComplete).toBe(shown);
  vi.setSystemTime(SENT + 20_000);
  await compare(second!)?.catch(() => {});
  expect(ask).toHaveBeenCalledTimes(Array.isArray(answer) ? 1 : 2);
});

test('while the server fails, entries wait for the comparison, but not for ever', async () => {
  vi.useFakeTimers({ now: ENTERED, toFake: ['Date'] });
  vi.spyOn(CurrentUser, 'getUserId').mockReturnValue('me');
  vi.spyOn(CurrentUser, 'isLoggedIn').mockReturnValue(true);
  const fail = () => new HttpRequest(Promise.reject({ status: 503 }), () => {}) as never;
  vi.spyOn(ActivityApiService.prototype, 'getActivities').mockImplementation(fail);
  const bind = vi.spyOn(Stream, 'bindComparison');
  LateEntries.install();
  const [compare] = bind.mock.lastCall!;
  MspTasksCollection.setNewList([{ id: 'a', name: 'Walls', percentComplete: 20 }]);
  MspTaskCommandSender.sendUpdateMspTask('a', { percentComplete: 30 });
  vi.setSystemTime(SENT);
  const tryOnce = () => compare(Stream.getQueue()[0]!)!.catch(() => 'waits');
  expect([await tryOnce(), await tryOnce()]).toEqual(['waits', 'waits']);
  await expect.poll(tryOnce).toBe(true);
});
