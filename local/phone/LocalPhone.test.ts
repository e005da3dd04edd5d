import { page, userEvent } from 'vitest/browser';
import { expect, test } from 'vitest';
import type { PictureOptions } from '~/kernel/bridge/PhoneBridge';
import { LocalPhone } from './LocalPhone';

const makePhone = () => new LocalPhone({ database: `local-phone-test-${crypto.randomUUID()}` });
const SMALL = { quality: 80, targetWidth: 100, targetHeight: 100 } as PictureOptions;

test('a dialog answers with its button and text, or with none when it is dismissed', async () => {
  const { dialogs } = makePhone();
  const answer = dialogs.prompt('Name?', 'New folder', ['Add', 'Cancel'], 'Plan');
  await page.getByRole('textbox').fill('Plan 2');
  await page.getByRole('button', { name: 'Add' }).click();
  expect(await answer).toEqual({ button: 1, text: 'Plan 2' });

  const dismissed = dialogs.confirm('Delete?', 'Plan', ['Yes', 'No']);
  await userEvent.keyboard('{Escape}');
  expect(await dismissed).toBe(0);
});

test('the in-app browser tells each page that it opens, and when it has been closed', async () => {
  const opened = makePhone().inAppBrowser.open('/one.html', '_blank');
  const trace: string[] = [];
  opened.on('loadstart', ({ url }) => trace.push(new URL(url).pathname));
  opened.on('exit', () => trace.push('closed'));
  await expect.poll(() => trace).toEqual(['/one.html']);
  document.querySelector('iframe[sandbox]')!.setAttribute('src', '/two.html#/done');
  await expect.poll(() => trace).toEqual(['/one.html', '/two.html']);
  await page.getByRole('button', { name: 'Close' }).click();
  opened.close();
  expect(trace).toEqual(['/one.html', '/two.html', 'closed']);
});

test('the camera of a full phone says that there is no room for the photo', async () => {
  const { camera, faults } = makePhone();
  faults.isDiskFull = true;
  const photo = camera.getPicture(SMALL).catch((failure: unknown) => failure);
  await page.getByRole('dialog', { name: 'Camera' }).getByRole('button', { name: 'OK' }).click();
  expect(await photo).toBe('Camera cancelled');
});
