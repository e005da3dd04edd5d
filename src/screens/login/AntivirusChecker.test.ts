import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { Broadcast } from '~/kernel/base/Broadcast';
import { AppConfig } from '~/kernel/config/AppConfig';
import type { PhoneBridge } from '~/kernel/bridge/PhoneBridge';
import { Helper } from '~/kernel/Helper';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import { AntivirusChecker } from './AntivirusChecker';

function onPhone(installed: string[], required: string[]) {
  const exitApp = vi.fn();
  const exec: PhoneBridge['exec'] = (onSuccess, onFailure, service, action, [ids]) => {
    expect([service, action]).toEqual(['PackagesCheckerPlugin', 'isSomePackagesInstall']);
    const missing = (ids as string[]).filter((id) => !installed.includes(id));
    if (missing.length < (ids as string[]).length) onSuccess(true);
    else onFailure({ notInstalledPackageIds: missing });
  };
  vi.stubGlobal('phoneBridge', { exec, exitApp });
  const former = AppConfig.requiredPackages;
  AppConfig.requiredPackages = required;
  onTestFinished(() => {
    AppConfig.requiredPackages = former;
    vi.unstubAllGlobals();
  });
  return exitApp;
}

const dialog = () => document.querySelector('[role="dialog"]');

test('a phone without any of the required apps says so, and closes the app', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const exitApp = onPhone(['game'], ['shield', 'guard']);
  AntivirusChecker.isExistAntivirus();
  AntivirusChecker.isExistAntivirus();
  const button = page.getByRole('dialog').getByRole('button');
  await expect.element(button).toBeVisible();
  expect([button.elements().length, exitApp.mock.calls.length]).toEqual([1, 0]);
  // Opening a page closes the question.
  const first = dialog();
  Broadcast.trig(RouteEvents.changed, '/dashboard-projects');
  await vi.waitUntil(() => !first!.isConnected && dialog());
  await button.click();
  await vi.waitFor(() => expect(exitApp).toHaveBeenCalledOnce());
  await vi.waitUntil(() => !dialog());
});

test.each([
  ['one of the required apps is there', ['guard'], ['shield', 'guard'], false],
  ['nothing is required', [], [], false],
  ['an iPhone does not tell', [], ['shield'], true],
])('no question: %s', async (_, installed, required, isIOS) => {
  onPhone(installed, required);
  const former = Helper.isIOS;
  Helper.isIOS = isIOS;
  onTestFinished(() => void (Helper.isIOS = former));
  AntivirusChecker.isExistAntivirus();
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(dialog()).toBeNull();
});
