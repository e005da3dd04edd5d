import { afterEach, beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { AppConfig } from '~/kernel/config/AppConfig';
import { awaitTokenRenewal } from '~/kernel/ports/awaitTokenRenewal';
import { refuseInDemo } from '~/kernel/ports/refuseInDemo';
import { guid } from '~/kernel/values/guid';
import { speakInTests } from '~/i18n/speakInTests.testing';
import type { transfer } from '~/server/older/transfer';
import { CurrentUser } from '~/server/session/CurrentUser';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { dom } from '~/page-framework/dom/dom';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { pages } from '../pages';
import { checkPlanFiles } from './checkPlanFiles';
import { PlanUploads } from './PlanUploads';
import { UploadPlanClass } from './UploadPlanClass';

const LIMIT = 104_857_600;

beforeAll(() => speakInTests('en'));

afterEach(() => {
  AppConfig.features.disableDwgConvert = false;
  vi.restoreAllMocks();
});

function listOf(names: readonly string[]): DataTransfer {
  const list = new DataTransfer();
  for (const name of names) list.items.add(new File(['drawing'], name));
  return list;
}

function makeButton() {
  const page = dom.parse('<div class="kv-page"><label><input type="file" multiple /></label></div>');
  const folderId = guid();
  const requests: Parameters<typeof transfer>[] = [];
  const abort = vi.fn();
  const upload = new UploadPlanClass((...request) => (requests.push(request), abort));
  const [onDone, onFail] = [vi.fn(), vi.fn()];
  const bind = () =>
    upload.defineParams({
      btn: page.find('label'),
      name: 'test',
      getParentId: () => folderId,
      onStart: (_, { files }) => upload.createNewEntry(folderId, files),
      onDone,
      onFail,
    });
  bind();
  const choose = (...names: string[]) => {
    const input = page.find('input')[0] as HTMLInputElement;
    input.files = listOf(names).files;
    input.dispatchEvent(new Event('change'));
  };
  const drop = (...names: string[]) => page[0]!.dispatchEvent(new DragEvent('drop', { dataTransfer: listOf(names) }));
  const shown = () =>
    new UploadPlanClass().getUploadsById(folderId)?.map(({ name, progress }) => `${name} ${progress}`);
  onTestFinished(() => PlanUploads.abortAll());
  return { page, upload, folderId, requests, abort, onDone, onFail, bind, choose, drop, shown };
}

test.each([
  ['a.TBIM', LIMIT, false, []],
  ['a.vizu', 1, false, []],
  ['a.dwg', 1, false, []],
  ['a.dwg', 1, true, [/^Only PDF, DWF.* - a\.dwg$/]],
  ['pdf', 1, false, [/^Only PDF, DWG/]],
  ['$&%q.pdf', LIMIT + 1, false, [/^File "\$&amp;%q\.pdf" exceeds the maximum of 100 MB$/]],
  ['<b>.exe', LIMIT + 1, false, [/ - &lt;b&gt;\.exe$/, /exceeds/]],
])('%s of %i bytes, without DWG: %s', (name, size, isDwgOff, refusals) => {
  AppConfig.features.disableDwgConvert = isDwgOff;
  const { accepted, messages } = checkPlanFiles([{ name, size }]);
  expect(messages).toEqual(refusals.map((refusal) => expect.stringMatching(refusal)));
  expect(accepted).toHaveLength(refusals.length ? 0 : 1);
});

test('each good file goes by itself and is listed until its answer; five of the others are complained of', () => {
  const { folderId, requests, onDone, onFail, choose, shown } = makeButton();
  expect(shown()).toBeUndefined();
  choose('a.pdf', ...'1234567'.split(''), 'b.png');
  expect(onFail).toHaveBeenCalledTimes(5);

  const [[options, progress, end], [, , endOther]] = requests as [(typeof requests)[0], (typeof requests)[0]];
  expect([...(options.data as FormData).values()]).toMatchObject([folderId, { name: 'a.pdf' }]);
  expect(Object.keys(options.headers!)).toEqual(['x-auth-token']);
  expect(options.timeout).toBe(0);
  progress(3, 2);
  expect(shown()).toEqual(['a.pdf 66', 'b.png 0']);

  end({ status: 200, statusText: '', responseText: '{"id":"p"}' });
  expect(shown()).toEqual(['b.png 0']);
  endOther({ status: 200, statusText: '', responseText: '{"id":"q"}' });
  expect(shown()).toEqual([]);
  expect(onDone.mock.calls).toEqual([[{ id: 'p' }], [{ id: 'q' }]]);
});

const GONE = 'Check server connection - a &amp; b.pdf';
const MAY_HAVE_ARRIVED = /^The server did not answer in time, but may have done .* - a &amp; b\.pdf$/;

test.each<[string, number, string, sent: number, RegExp | string]>([
  ['without a connection', 0, '', 1, GONE],
  ['without an answer', 0, '', 3, MAY_HAVE_ARRIVED],
  ['with the time-out of a proxy', 504, '<html>Gateway Time-out', 3, MAY_HAVE_ARRIVED],
  ['with the page of a Wi-Fi', 200, '<html>Log in to this network', 1, GONE],
  ['with a refusal', 403, '{"status":403,"message":"no"}', 3, "You don't have access - a &amp; b.pdf"],
  ['with the failure of a proxy', 502, '<html>Bad gateway', 3, /^Error receiving data .* - a &amp; b\.pdf$/],
])('an upload that ends %s says so and names its file', (_, status, responseText, sent, message) => {
  const { requests, onDone, onFail, choose, shown } = makeButton();
  choose('a & b.pdf');
  const [, progress, end] = requests[0]!;
  progress(3, sent);
  end({ status, statusText: '', responseText });
  const shownMessage = typeof message === 'string' ? message : expect.stringMatching(message);
  expect(onFail.mock.calls).toEqual([[shownMessage, message === MAY_HAVE_ARRIVED]]);
  expect(onDone).not.toHaveBeenCalled();
  expect(shown()).toEqual([]);
});

test('a file dropped on the page is sent once, unless the button is off, the folder was removed or this is a demonstration', () => {
  const { page, upload, requests, bind, drop } = makeButton();
  bind();
  upload.disable();
  drop('off.pdf');
  upload.enable('test');
  page.addClass('show-item-removed');
  drop('removed.pdf');
  page.removeClass('show-item-removed');
  drop('a.pdf');
  onTestFinished(refuseInDemo.fill(() => true));
  drop('demo.pdf');
  expect(requests.map(([{ data }]) => (data as FormData).get('file'))).toMatchObject([{ name: 'a.pdf' }]);
});

test('files can go without the button', () => {
  const { upload, folderId, requests, shown } = makeButton();
  upload.upload(folderId, [...listOf(['a.pdf', 'b.exe']).files]);
  expect([requests.length, shown()]).toEqual([1, ['a.pdf 0']]);
});

test('a browser asks before it closes a page that is uploading a plan', () => {
  for (const service of pages.services!) service.install();
  const canLeave = () => window.dispatchEvent(new Event('beforeunload', { cancelable: true }));
  const { requests, choose } = makeButton();
  choose('a.pdf');
  expect(canLeave()).toBe(false);
  requests[0]![2]({ status: 200, statusText: '', responseText: '{"id":"p"}' });
  expect(canLeave()).toBe(true);
});

test('two uploads run at a time, each for the folder that was open when it was chosen; an ended session begins no other', () => {
  const { folderId, requests, abort, choose, shown } = makeButton();
  const sent = () => requests.map(([{ data }]) => ((data as FormData).get('file') as File).name);
  choose('a.pdf', 'b.pdf', 'c.pdf', 'd.pdf', 'e.pdf');
  expect([sent(), shown()?.length]).toEqual([['a.pdf', 'b.pdf'], 5]);
  requests[1]![2]({ status: 0, statusText: '', responseText: '' });
  expect(sent()).toEqual(['a.pdf', 'b.pdf', 'c.pdf']);
  expect((requests[2]![0].data as FormData).get('folderId')).toBe(folderId);
  PlanUploads.abortAll();
  expect([sent().length, abort.mock.calls.length, shown()]).toEqual([3, 2, []]);
});

test.each([
  ['the server answers again', () => void Broadcast.trig(OnlineCheckEvents.checked)],
  ['a minute has passed', () => void vi.advanceTimersByTime(60_000)],
])('after a lost connection, the waiting uploads begin when %s', (_, goOn) => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(true);
  const isSilent = vi.spyOn(OnlineCheck, 'isSilent').mockReturnValue(true);
  const { requests, choose, shown } = makeButton();
  choose('a.pdf', 'b.pdf', 'c.pdf', 'd.pdf', 'e.pdf');
  for (const [, , end] of [...requests]) end({ status: 0, statusText: '', responseText: '' });
  Broadcast.trig(OnlineCheckEvents.checked);
  expect([requests.length, shown()]).toEqual([2, ['c.pdf 0', 'd.pdf 0', 'e.pdf 0']]);
  isSilent.mockReturnValue(false);
  goOn();
  expect(requests).toHaveLength(4);
});

test('a name from a Mac is sent as others type it, so that a search finds the plan', () => {
  const { requests, choose } = makeButton();
  choose('Йод.pdf'.normalize('NFD'));
  expect((requests[0]![0].data as FormData).get('file')).toMatchObject({ name: 'Йод.pdf'.normalize('NFC') });
});

test('uploads that fail at once let each other one have its turn', () => {
  const { folderId, shown } = makeButton();
  const tried: string[] = [];
  const upload = new UploadPlanClass(({ data }, _, onEnd) => {
    tried.push(((data as FormData).get('file') as File).name);
    onEnd({ status: 0, statusText: 'invalid address', responseText: '' });
    return () => {};
  });
  upload.upload(folderId, [...listOf(['a.pdf', 'b.pdf', 'c.pdf']).files]);
  expect([tried, shown()]).toEqual([['a.pdf', 'b.pdf', 'c.pdf'], []]);
});

test('an upload without progress for five minutes is given up', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { requests, abort, onFail, choose } = makeButton();
  choose('a.pdf');
  vi.advanceTimersByTime(299_000);
  requests[0]![1](3, 1);
  vi.advanceTimersByTime(299_000);
  expect(onFail).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1000);
  expect([onFail.mock.calls.length, abort.mock.calls.length]).toEqual([1, 1]);
});

test('an aborted upload stops and leaves the list', () => {
  const { upload, folderId, abort, choose, shown } = makeButton();
  choose('a.pdf');
  upload.abortItem(upload.getUploadsById(folderId)![0]!.id);
  expect(abort).toHaveBeenCalledOnce();
  expect(shown()).toEqual([]);
});

test('an upload that is aborted while its refused token is being renewed is not sent again', async () => {
  let renew = () => {};
  onTestFinished(awaitTokenRenewal.fill(() => new Promise((resolve) => (renew = resolve))));
  onTestFinished(() => CurrentUser.dropUser());
  CurrentUser.setUser({ id: 'u', accessToken: 'old' });
  const { requests, choose } = makeButton();
  choose('a.pdf');
  requests[0]![2]({ status: 401, statusText: '', responseText: '{"status":401,"message":"{}"}' });
  PlanUploads.abortAll();
  CurrentUser.setUser({ id: 'u', accessToken: 'new' });
  renew();
  await new Promise((resolve) => setTimeout(resolve));
  expect(requests).toHaveLength(1);
});
