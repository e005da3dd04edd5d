/*
 * Checks that the header banner follows the server's verdict on the app version in a native app
 * and stays away in a browser.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { Helper } from '~/kernel/Helper';
import { ServerApiRevision } from '~/offline-store/stream/ServerApiRevision';
import { installUpdateBanner } from './installUpdateBanner';

test('a phone asks for an update as long as the server knows of a newer app, a browser never', () => {
  const isShown = () => document.body.classList.contains('show-header-top');
  const isNative = vi.spyOn(Helper, 'isNative', 'get');
  // Runs the start hook at once, so that each install call has taken effect before the next
  // expectation.
  vi.spyOn(Helper, 'onStart').mockImplementation((hook) => hook());
  onTestFinished(() => void vi.restoreAllMocks());
  ServerApiRevision.setClientVersionCorrect(false);

  isNative.mockReturnValue(false);
  installUpdateBanner();
  expect(isShown()).toBe(false);
  isNative.mockReturnValue(true);
  installUpdateBanner();
  expect(isShown()).toBe(true);
  ServerApiRevision.setClientVersionCorrect(true);
  expect(isShown()).toBe(false);
});
