import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import type { PhoneBridge, PhoneDialogs } from '../../bridge/PhoneBridge';
import { askBeforeLeaving } from '../../dom/askBeforeLeaving';
import { ConfirmPluginClass } from '../ConfirmPlugin';
import type { FileCallback, StoredFile } from '../files/FileBackend';
import { LinkUtils } from './LinkUtils';
import { OpenExternal } from './OpenExternal';
import { openLink } from './openLink';

let opened: string[];
/** The last page that opened in a browser. */
let page: { opener: unknown };

const makePhone = (openFile?: () => Promise<void>) =>
  ({
    inAppBrowser: { open: (address: string, target: string) => opened.push(`phone ${address} ${target}`) },
    fileOpener: openFile && {
      open: (address: string, type: string) => {
        opened.push(`${type} ${address}`);
        return openFile();
      },
    },
  }) as unknown as PhoneBridge;

beforeEach(() => {
  opened = [];
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(window, 'open').mockImplementation((address, target) => {
    opened.push(`${String(address)} ${target}`);
    page = { opener: window };
    return page as Window;
  });
});

afterEach(() => {
  globalThis.phoneBridge = undefined;
  vi.restoreAllMocks();
});

test('a link opens outside, without power over the app, and a script nowhere', () => {
  LinkUtils.openLinkInNewTab('https://a.example/x%20y');
  expect(page.opener).toBeNull();
  LinkUtils.openLinkInNewTab(' java\nscript:alert(1)');
  OpenExternal('javascript:alert(1)');
  globalThis.phoneBridge = makePhone();
  LinkUtils.openLinkInNewTab('https://b.example');
  expect(opened).toEqual(['https://a.example/x%20y _blank', 'phone https://b.example _system']);
});

test('a telephone number is dialled without the question whether to leave the page', () => {
  const canLeave = () => dispatchEvent(new Event('beforeunload', { cancelable: true }));
  onTestFinished(askBeforeLeaving(() => true));
  const answers: boolean[] = [];
  vi.mocked(window.open).mockImplementation(() => (answers.push(canLeave()), window));
  openLink('tel:+7000');
  expect([...answers, canLeave()]).toEqual([true, false]);
});

test.each<[string, boolean, (() => Promise<void>) | undefined, string[], string[]]>([
  ['in another app', false, () => Promise.resolve(), ['text/plain file:///local/a.txt'], ['done']],
  ['and tells when no app takes it', false, () => Promise.reject(), ['text/plain file:///local/a.txt'], ['failed']],
  ['in the browser when it is not stored', true, () => Promise.resolve(), ['phone a.txt _system'], []],
  ['in the browser without an opener', false, undefined, ['phone a.txt _system'], []],
])('a phone opens a file %s', async (_, isMissing, openFile, expected, told) => {
  globalThis.phoneBridge = makePhone(openFile);
  const outcome: string[] = [];
  const file = { nativeUrl: 'file:///local//a.txt', type: 'text/plain' } as StoredFile;
  OpenExternal(
    'a.txt',
    () => outcome.push('done'),
    () => outcome.push('failed'),
    { getMeta: (_path, callback?: FileCallback<StoredFile>) => callback?.(isMissing, 0, file) },
  );
  await vi.waitFor(() => expect(outcome).toEqual(told));
  expect(opened).toEqual(expected);
});

test.each([
  ['yes', 1, true, '', ['yes', 'text ']],
  ['no', 2, false, null, ['no', 'cancel']],
])('%s answers a question, on a phone as in a browser', async (_, button, isAccepted, typed, expected) => {
  const phone = { confirm: async () => button, prompt: async () => ({ button, text: '' }) } as unknown as PhoneDialogs;
  const page = { alert() {}, confirm: () => isAccepted, prompt: () => typed };
  for (const dialogs of [phone, undefined]) {
    const answers: string[] = [];
    const plugin = new ConfirmPluginClass(() => dialogs, page);
    plugin.confirm(
      'Sure?',
      () => answers.push('yes'),
      () => answers.push('no'),
    );
    plugin.prompt(
      'Name?',
      ['Save', 'Leave'],
      (text) => answers.push(`text ${text}`),
      () => answers.push('cancel'),
    );
    await vi.waitFor(() => expect(answers).toEqual(expected));
  }
});
