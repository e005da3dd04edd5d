import { expect, onTestFinished, test, vi } from 'vitest';
import { ClientException } from '~/kernel/base/ClientException';
import { CommonLogger } from '~/kernel/base/CommonLogger';
import { NoRoomException } from '~/kernel/base/NoRoomException';
import { notify } from '~/kernel/ports/notify';
import { tryAction } from './tryAction';

function watch() {
  const shown: unknown[] = [];
  const log = vi.spyOn(CommonLogger, 'error').mockImplementation(() => {});
  onTestFinished(notify.fill((_, text) => void shown.push(text)));
  onTestFinished(() => log.mockRestore());
  return { shown, logged: log.mock.calls };
}

test.each<[string, unknown, string | undefined, string[]]>([
  ['a refusal', { status: 400, message: 'No', response: { password: 'secret' } }, undefined, ['No']],
  ['a refusal, with a message of the caller', { status: 400, message: 'No' }, 'own', ['own']],
  ['an empty 500', { status: 500, data: '' }, undefined, ['system.errorHttpParse']],
  ['a lost connection', { code: 1000, message: 'Network Error' }, 'own', ['system.checkServConn']],
  ['a late creation', { code: 1000, message: 'system.mayBeCreated' }, 'own', ['system.mayBeCreated']],
  ['a client exception', new ClientException('Storage is full'), undefined, ['Storage is full']],
  ['a full phone', new NoRoomException('No room'), 'own', ['No room']],
  ['a cancel', undefined, 'own', []],
])('%s is shown and logged once, unless it is a cancel', async (_, failure, message, notices) => {
  const { shown, logged } = watch();
  expect(await tryAction(() => Promise.reject(failure), message)).toBe(false);
  expect(shown).toEqual(notices);
  expect(logged).toHaveLength(notices.length);
  expect(JSON.stringify(logged)).not.toContain('secret');
});

test('an action that has shown its own failure gets no second notice', async () => {
  const { shown } = watch();
  expect(await tryAction(() => tryAction(() => Promise.reject({ message: 'No' })))).toBe(false);
  expect(shown).toEqual(['No']);
});
