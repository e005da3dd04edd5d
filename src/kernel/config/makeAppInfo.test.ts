import { expect, test, vi } from 'vitest';
import { AppVersion } from './AppVersion';
import { makeAppInfo } from './makeAppInfo';

const hosts = { common: 'app.build.com', operator: 'build.com', development: 'dev.build.com' };
const at = (host: string, { isNative = false, isSingle = false } = {}) =>
  makeAppInfo({
    hosts,
    page: { host, hostname: host, origin: `https://${host}` },
    isNative: () => isNative,
    isSingle: () => isSingle,
  });

test.each([
  ['localhost', { common: true, dev: true, shared: false }],
  ['z.dev.build.com', { common: true, dev: true, shared: false }],
  ['app.build.com', { common: true, dev: false, shared: true }],
  ['acme.build.com', { common: false, dev: false, shared: false }],
  ['notdev.build.com', { common: false, dev: false, shared: false }],
])('the host %s is %o', (host, kind) => {
  const info = at(host);
  expect({ common: info.isCommonDomain(), dev: info.isDevDomain(), shared: info.isSharedDomain() }).toEqual(kind);
});

test('a phone serves any organisation, whatever its page', () => {
  const info = at('localhost', { isNative: true });
  expect([info.isCommonDomain(), info.isDevDomain(), info.isSharedDomain()]).toEqual([true, false, false]);
});

test('a deployment for one organisation may name its own host as the shared one', () => {
  expect(at('app.build.com', { isSingle: true }).isSharedDomain()).toBe(false);
});

test('organisations have a host by their name', () => {
  expect(at('acme.build.com').getUserDomain()).toBe('acme');
  expect(at('acme.build.com').getOriginByCode('acme')).toBe('https://acme.build.com');
});

test('only the exact text is the current version', () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const { major, minor, build } = AppVersion;
  const answers = [`${major}.${minor}.${build}`, `${major}/${minor}/${build}`, `${major}.${minor}`].map((version) =>
    at('localhost').isCurrentVersion(version),
  );
  expect(answers).toEqual([true, false, false]);
  expect(error).toHaveBeenCalledOnce();
  error.mockRestore();
});
