import { expect, onTestFinished, test, vi } from 'vitest';
import { ConfirmPlugin } from '~/kernel/device/ConfirmPlugin';
import { hasUnsentUploads } from '~/kernel/ports/hasUnsentUploads';
import { isUploadingPlans } from '~/kernel/ports/isUploadingPlans';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { DraftStorage } from '~/offline-store/storage/DraftStorage';
import { ServerApiRevision } from '~/offline-store/stream/ServerApiRevision';
import { Stream } from '~/offline-store/stream/Stream';
import { Calverin } from '~/page-framework/app/Calverin';
import { Templater } from '~/page-framework/dom/Templater';
import { AppSettingsPageClass } from './AppSettingsPageClass';
import { settingRows } from './settingRows';

Templater.set({
  'app-settings': '<div><p class="n-fixed"><i class="back-action"></i></p><p class="app-version"></p></div>',
  overflow: '<div></div>',
});

test('an app that is too old says so at each visit, and lets nobody leave', () => {
  const alert = vi.spyOn(ConfirmPlugin, 'alert').mockReturnValue();
  const leave = vi.spyOn(Calverin, 'processBackClick').mockReturnValue();
  const page = new AppSettingsPageClass();
  page._draw();
  const visit = () => {
    page.onSwitchEnd(true);
    page.content!.find('.back-action').trigger('kvclick');
    return [alert.mock.calls.length, leave.mock.calls.length];
  };

  expect(visit()).toEqual([0, 1]);
  ServerApiRevision.setState(ServerApiRevision.STATE_OUTDATED);
  expect(visit()).toEqual([2, 1]);
});

test('after a change that throws, the page takes the next one', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const change = vi.spyOn(settingRows['show-archived']!, 'change').mockReturnValue();
  change.mockImplementationOnce(() => {
    throw new Error('a listener has failed');
  });
  const page = new AppSettingsPageClass();
  page._draw();
  const field = page.content!.append('<p data-type="show-archived"><input type="checkbox" /></p>').find('input');
  field.trigger('change').trigger('change');
  await vi.waitFor(() => expect(change).toHaveBeenCalledTimes(2));
});

test.each([
  ['an unsent photo', 'Unsent', () => onTestFinished(hasUnsentUploads.fill(() => true))],
  ['an unsent change of a schedule', 'Unsent', () => void vi.spyOn(Stream, 'getQueue').mockReturnValue([{} as never])],
  ['a comment that is being written', 'Drafts', () => void vi.spyOn(DraftStorage, 'hasAny').mockReturnValue(true)],
])('the question at the logout warns of %s', (_, warning, leaveUnsent) => {
  onTestFinished(() => void vi.restoreAllMocks());
  const confirm = vi.spyOn(ConfirmPlugin, 'confirm').mockReturnValue();
  const page = new AppSettingsPageClass();
  page._draw();
  const logout = page.content!.append('<p class="do-logout"></p>').find('.do-logout');
  logout.trigger('kvclick');
  leaveUnsent();
  logout.trigger('kvclick');
  const questions = ['logoutConfirm', `logoutConfirm${warning}`].map((key) => `{{app-settings.${key}}}`);
  expect(confirm.mock.calls.map(([question]) => question)).toEqual(questions);
});

test('a logout names what it would lose, and does not wait for a silent server', async () => {
  vi.useFakeTimers();
  startDataSide.fill(() => new Promise(() => {}));
  isUploadingPlans.fill(() => true);
  const logout = vi.spyOn(Calverin, 'logout').mockReturnValue();
  const confirm = vi.spyOn(ConfirmPlugin, 'confirm').mockImplementation((_, act) => (act as unknown as () => void)());
  const page = new AppSettingsPageClass();
  page._draw();
  page.content!.append('<p class="do-logout"></p>').find('.do-logout').trigger('kvclick');
  await vi.advanceTimersByTimeAsync(4900);
  expect([confirm.mock.lastCall![0], logout.mock.calls]).toEqual(['{{app-settings.logoutConfirmUnsent}}', []]);
  await vi.advanceTimersByTimeAsync(200);
  expect(logout).toHaveBeenCalledOnce();
  vi.useRealTimers();
});

test('the version line shows what the configuration adds to it as text', () => {
  vi.spyOn(Calverin, 'getBuildVersionFull').mockReturnValue('1.2.3 <b>beta</b>');
  const page = new AppSettingsPageClass();
  page._draw();
  expect(page.content!.find('.app-version').text()).toContain('1.2.3 <b>beta</b>');
});
