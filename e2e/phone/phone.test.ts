import { expect, test } from 'vitest';
import { openApp } from '../steps/journey.ts';
import { rest } from '../steps/olderPages.ts';

test('a file travels from the phone to the server and back; the phone shows it, and a picture of its gallery', async () => {
  const { page, space } = await openApp({ as: 'admin', phone: true, at: '#gallery/camera' });
  const shown = await page.evaluate(async (server) => {
    const { files, transfers } = globalThis.localPhone!;
    const { accessToken } = JSON.parse(localStorage.getItem('kv-user')!).val as { accessToken: string };
    const headers = { 'x-auth-token': accessToken };
    const photo = `${files.dataFolder}a photo.svg`;
    await files.write(photo, '<svg xmlns="http://www.w3.org/2000/svg" width="30" height="20"/>');

    const options = { fileKey: 'file', fileName: 'a photo.svg', httpMethod: 'PUT', headers };
    const { response } = await transfers.upload(photo, `${server}/nrs/attachment`, options).result;
    const { urlToFile } = JSON.parse(response) as { urlToFile: string };
    const copy = `${files.dataFolder}copy.svg`;
    const steps: number[] = [];
    await transfers.download(`${server}/storage/${urlToFile}`, copy, ({ loaded }) => steps.push(loaded)).result;
    const image = new Image();
    image.src = globalThis.localPhone!.toPageAddress(encodeURI(copy));
    await image.decode();
    const missing = await transfers
      .download(`${server}/storage/none`, copy)
      .result.catch((failure: unknown) => failure);
    return [image.naturalWidth, steps.at(-1), missing];
  }, space.url);
  expect(shown).toEqual([30, 64, { code: 1 }]);

  await page.getByText('Pick a picture').waitFor();
  await rest(page);
  await page.getByText('Pick a picture').click();
  await page.getByRole('img', { name: 'The photo' }).waitFor();

  await rest(page);
  await page.evaluate(() => Reflect.deleteProperty(globalThis.phoneBridge!, 'camera'));
  await page.getByText('Use the camera').click();
  await page.getByText('Camera not found').waitFor();
});

test('an app stopped while it writes neither stores nor sends any more until it is opened again', async () => {
  const { page, space } = await openApp({ phone: true, at: '#/gallery' });
  await page.locator('.kv-loading-hide').waitFor({ state: 'attached' });
  await page.evaluate(async () => {
    const { files, faults } = globalThis.localPhone!;
    const path = `${files.dataFolder}notes.txt`;
    await files.write(path, 'first');
    faults.add({ operation: 'write', stop: 'halfway' });
    void files.write(path, 'second');
    await faults.stopped;
    localStorage.setItem('late', 'lost');
    void fetch('nrs/late');
    sessionStorage.setItem('local-phone', JSON.stringify({ faults: [{ path: 'notes', code: 6 }] }));
  });
  await page.reload();
  await page.locator('.kv-loading-hide').waitFor({ state: 'attached' });
  const found = await page.evaluate(async () => {
    const { files } = globalThis.localPhone!;
    const path = `${files.dataFolder}notes.txt`;
    const failure = await files.remove(path).catch((reason: unknown) => reason);
    return [await files.readText(path), localStorage.getItem('late'), failure];
  });
  expect(found).toEqual(['sec', null, { code: 6 }]);
  await expect.poll(() => space.requests('GET /nrs/late')).toEqual([]);
});
