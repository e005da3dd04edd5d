import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { AppConfig } from '~/kernel/config/AppConfig';
import { HttpClass } from '~/server/older/Http';
import { ServerEmulationClass } from './ServerEmulation';
import { StreamClass } from './Stream';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const http = new HttpClass();
const emulation = new ServerEmulationClass(http, new StreamClass());

test.each([
  ['the exact path before all others', '/plan/list', 'exact'],
  ['the longest beginning', '/plan/7', 'plans'],
  ['any other path', '/task', 'all'],
])('answers by %s', (_, path, name) => {
  emulation.registerEmulUrl('plan/list', () => ({ name: 'exact' }));
  emulation.registerEmulUrl({ '*': () => ({ name: 'all' }), 'plan/*': () => ({ name: 'plans' }) });
  emulation.enable();
  onTestFinished(() => emulation.disable());
  const done = vi.fn();
  http
    .get(AppConfig.server.serviceUrl + path)
    .done(({ response }: { response: { name: string } }) => done(response.name));
  vi.advanceTimersByTime(999);
  expect(done).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(done).toHaveBeenCalledExactlyOnceWith(name);
});

test('refuses what nobody answers, and leaves the servers alone until it is off', () => {
  const send = vi.spyOn(XMLHttpRequest.prototype, 'send').mockImplementation(() => {});
  onTestFinished(() => send.mockRestore());
  const refused = vi.fn();
  emulation.enable();
  http.get('https://elsewhere.test/plan').fail(refused);
  expect(refused).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ error: true, code: 0 }));
  expect(send).not.toHaveBeenCalled();
  emulation.disable();
  http.get('/plan');
  expect(send).toHaveBeenCalledOnce();
});
