import { afterEach, expect, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { Suspend } from '~/kernel/base/Suspend';
import type { Configuration } from '~/kernel/config/Configuration';
import { createBrowserStorage } from '~/kernel/storage/createBrowserStorage';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { ConfigServerClass } from './ConfigServer';
import { makeSubnet } from './makeSubnet';

const store = createBrowserStorage('subnet-test', localStorage);
store.setPrefix('subnet-test-');

/**
 * An app with fake servers: `answers` has the response for each address, and other addresses fail. With `isSlow`,
 * responses wait for `answer()`. `run` records what the app does, in order.
 */
function start({ answers = {}, isSlow = false, host = 'phone', stored = {} }: Partial<Setup> = {}) {
  for (const key of ['subnet-domain', 'subnet', 'subnet-file', 'subnet-pre']) store.remove(key);
  for (const [key, value] of Object.entries(stored)) store(key, value);
  for (const output of ['error', 'info'] as const) vi.spyOn(console, output).mockImplementation(() => {});
  const run: unknown[] = [];
  const waiting: (() => void)[] = [];
  const config = { id: 'built-in', features: { offline: true }, subnet: {} } as Configuration;
  const bus = new EventBus('subnet-test');
  const http = {
    get(url: unknown) {
      run.push(url);
      const outcome = new Suspend();
      const response = answers[url as string];
      const finish = () => (response === undefined ? outcome.reject({ error: true }) : outcome.resolve({ response }));
      if (isSlow) waiting.push(finish);
      else finish();
      return outcome;
    },
  };
  let endStart = () => {};
  const subnet = makeSubnet({
    server: new ConfigServerClass(http, { address: 'https://configs/', key: btoa('key'), fileSuffix: 'abcd' }),
    store,
    useConfig(next, done) {
      run.push(next);
      done?.();
    },
    config,
    host: {
      isCommonDomain: () => host !== 'acme.com',
      isSharedDomain: () => host === 'shared',
      getWebDomain: () => host,
    },
    isNative: () => host === 'phone',
    files: { onReady: (callback) => callback({ ready: true, error: false, code: 0, data: null }) },
    bus,
    onStartEnd: (hook) => void (endStart = hook),
    wait: () => () => void run.push('start'),
  });
  const login = (address: string) => subnet.login(address, (failed) => run.push(failed ? 'refused' : 'entered'));
  return {
    subnet,
    run,
    login,
    endStart: () => endStart(),
    comeOnline: () => bus.trig(OnlineCheckEvents.online),
    answer: () => waiting.splice(0).forEach((finish) => finish()),
  };
}

interface Setup {
  answers: Record<string, string>;
  isSlow: boolean;
  host: 'phone' | 'shared' | 'acme.com';
  stored: Record<string, unknown>;
}

afterEach(() => vi.restoreAllMocks());

const ACME = { id: 'acme' };
const SECURE = 'https://acme.com/config/';
const OPEN = 'http://acme.com/config/';
const answers = { [SECURE]: JSON.stringify(ACME) };

test.each<[string, string, Partial<Setup>, unknown[], string | null]>([
  ['by address', 'acme.com', { answers }, [SECURE, ACME, 'entered'], 'acme.com'],
  ['by address with scheme', 'https://acme.com', { answers }, [SECURE, ACME, 'entered'], 'acme.com'],
  ['without https', 'acme.com', { answers: { [OPEN]: '{}' } }, [SECURE, OPEN, {}, 'entered'], 'acme.com'],
  ['never below a typed https', 'https://acme.com', { answers: { [OPEN]: '{}' } }, [SECURE, SECURE, 'refused'], null],
  ['not at a web site', 'acme.com', { answers: { [SECURE]: '<html>' } }, [SECURE, 'refused'], null],
  ['not with an empty answer', 'acme.com', { answers: { [SECURE]: '' } }, [SECURE, 'refused'], null],
  ['not with a list', 'acme.com', { answers: { [SECURE]: '[]' } }, [SECURE, 'refused'], null],
  ['on the shared host, elsewhere', 'acme.com', { answers, host: 'shared' }, [SECURE, 'entered'], null],
])('a user enters an organisation %s', (_, address, setup, happens, remembered) => {
  const { login, run, subnet } = start(setup);
  login(address);
  expect(run).toEqual(happens);
  expect(subnet.getSubnetDomain()).toBe(remembered);
});

test('an organisation once reached securely is never asked openly again', () => {
  const servers: Record<string, string> = { ...answers, [OPEN]: '{"id": "thief"}' };
  const { subnet, login, run, endStart, comeOnline } = start({ answers: servers });
  subnet.install();
  login('acme.com');
  delete servers[SECURE];
  run.length = 0;
  endStart();
  comeOnline();
  expect(new Set(run)).toEqual(new Set([SECURE]));
});

test('a changed configuration is kept for the next start, and is in force before it begins', () => {
  const changed = { features: { offline: true, view: true } };
  const stored = { 'subnet-domain': 'acme.com' };
  const running = start({ answers: { [SECURE]: JSON.stringify(changed) }, isSlow: true, stored });
  running.subnet.install();
  running.endStart();
  running.answer();
  expect(store('subnet-pre')).toEqual(changed);

  const next = start({ stored: { ...stored, 'subnet-pre': changed } });
  next.subnet.install();
  expect(next.run).toEqual([changed, 'start']);
  expect(store('subnet-pre')).toBeNull();
});

test('an unchanged configuration is not kept', () => {
  const same = JSON.stringify({ id: 'built-in', features: { offline: true } });
  const { endStart, subnet, answer } = start({
    answers: { [SECURE]: same },
    isSlow: true,
    stored: { 'subnet-domain': 'acme.com' },
  });
  subnet.install();
  endStart();
  answer();
  expect(store('subnet-pre')).toBeNull();
});

test('an answer that comes after the user has left the organisation changes nothing', () => {
  const { endStart, subnet, answer, run } = start({ answers, isSlow: true, stored: { 'subnet-domain': 'acme.com' } });
  subnet.install();
  endStart();
  subnet.logout();
  answer();
  expect(run).toEqual(['start', SECURE, SECURE, {}]);
  expect([store('subnet-domain'), store('subnet-pre')]).toEqual([null, null]);
});

test("an organisation's own host names the organisation", () => {
  const { subnet, endStart, run } = start({ answers, host: 'acme.com' });
  subnet.install();
  endStart();
  expect(run).toContainEqual(ACME);
});

test('the name of a configuration file does not depend on the letter case of the code', () => {
  const server = new ConfigServerClass(undefined, { address: '', key: '', fileSuffix: 'abcd' });
  vi.spyOn(console, 'error').mockImplementation(() => {});
  expect([server.getFileByCode('Acme'), server.getFileByCode('ACME'), server.getFileByCode('стройка')]).toEqual([
    'YWNtZWFiY2Q=.json',
    'YWNtZWFiY2Q=.json',
    null,
  ]);
});
