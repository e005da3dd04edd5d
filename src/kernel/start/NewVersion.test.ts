import { afterEach, expect, onTestFinished, test } from 'vitest';
import { notify } from '../ports/notify';
import { sessionStore } from '../storage/sessionStore';
import { NewVersionClass } from './NewVersion';

afterEach(() => {
  sessionStore.remove('loaded-version');
  location.hash = '';
});

const page = (script: string) => async () => `<script type="module" src="${script}"></script>`;
const LOST = 'system.checkServConn';
const running = document.querySelector('script[type=module][src]')?.getAttribute('src') ?? '';

test.each([
  ['another version is offered', page('/new.js'), 'offer'],
  ['the running one is not', page(running), LOST],
  ['nor is the login page of a network', async () => '<h1>Guests</h1>', LOST],
  ['nor anything without a connection', () => Promise.reject('offline'), LOST],
])('when a file is missing, %s', async (_, read, expected) => {
  const heard: string[] = [];
  onTestFinished(notify.fill((_variant, key) => void heard.push(key)));
  const version = new NewVersionClass(read, () => void heard.push('offer'));
  void version.follow();
  await version.tellMissing();
  expect(heard).toEqual([expected]);
});

test('whoever refuses is asked again on another page only, and a version that was loaded is not offered again', async () => {
  const asked: (() => void)[] = [];
  let reloads = 0;
  const start = () =>
    new NewVersionClass(
      page('/new.js'),
      (onYes) => void asked.push(onYes),
      () => {
        reloads++;
      },
    );
  const version = start();
  await Promise.all([version.follow(), version.follow()]);
  expect(asked).toHaveLength(1);
  location.hash = '#/other';
  await version.follow();
  expect(asked).toHaveLength(2);
  asked[1]!();
  // The browser has asked about unsent photos, and the user has stayed.
  location.hash = '#/third';
  await version.follow();
  expect(asked).toHaveLength(3);
  expect([reloads, await start().follow()]).toEqual([1, false]);
  expect(asked).toHaveLength(3);
});
