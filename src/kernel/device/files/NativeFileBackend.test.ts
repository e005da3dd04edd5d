import { expect, test } from 'vitest';
import { Faults } from '../../../../local/phone/Faults';
import { LocalFiles } from '../../../../local/phone/LocalFiles';
import type { PhoneBridge, PhoneTransfers } from '../../bridge/PhoneBridge';
import { fileAnswer } from './fileAnswer';
import type { FileUpload } from './FileBackend';
import { NativeFileBackend } from './NativeFileBackend';

const makeBackend = (
  transfers: Partial<PhoneTransfers>,
  files: Partial<PhoneBridge['files']> = { dataFolder: 'file:///' },
) => new NativeFileBackend({ files, transfers } as PhoneBridge);

test.each([
  ['is tried again until it succeeds', 2, [3, 3], [false, 0], 3],
  ['is tried no more often than allowed', 1, [3, 3], [true, 3], 2],
  ['of a missing file is tried once', 2, [1], [true, 1], 1],
])('an upload %s', async (_, resend, failures, expected, attempts) => {
  const addresses: string[] = [];
  const transfers: Partial<PhoneTransfers> = {
    upload(_file, toUrl) {
      addresses.push(toUrl);
      const code = failures.shift();
      const result = code ? Promise.reject({ code }) : Promise.resolve({ responseCode: 200, response: '"id"' });
      return { result, abort() {} };
    },
  };
  const answer = await fileAnswer((done) =>
    makeBackend(transfers).upload('/attachment?name=a%20b%26c&title=50% ä', 'a.png', { resend }, done),
  );
  expect(answer.slice(0, 2)).toEqual(expected);
  expect(addresses).toEqual(Array(attempts).fill('/attachment?name=a%20b%26c&title=50%25%20%C3%A4'));
});

test('an aborted upload is not tried again, and one aborted before its start never begins', async () => {
  const calls: string[] = [];
  const transfers: Partial<PhoneTransfers> = {
    upload() {
      calls.push('upload');
      let abort = () => {};
      const result = new Promise<never>((_, reject) => (abort = () => reject({ code: 4 })));
      return { result, abort };
    },
  };
  const options: FileUpload = { resend: 3, onAbort: () => calls.push('told') };
  const answer = fileAnswer((done) => makeBackend(transfers).upload('/', 'a.png', options, done));
  options.onAbort!();
  expect((await answer).slice(0, 2)).toEqual([true, 4]);
  makeBackend(transfers).upload('/', 'a.png', options, () => calls.push('answered'));
  expect(calls).toEqual(['upload', 'told']);
});

const PAGE = '<!DOCTYPE html><html>Log in';

test.each([
  ['that fails halfway', 'a.txt', 'half', { code: 3 }],
  ['that brings the login page of a Wi-Fi in place of a photo', 'a.png', PAGE, undefined],
])('a download %s leaves the former file', async (_, name, content, failure) => {
  const files = new LocalFiles(`backend-test-${crypto.randomUUID()}`, new Faults());
  const backend = makeBackend(
    {
      download: (_fromUrl, toFile) => ({
        result: files.write(toFile, content).then(() => (failure ? Promise.reject(failure) : files.getFile(toFile))),
        abort() {},
      }),
    },
    files,
  );
  await fileAnswer((done) => backend.write('a.txt', 'whole', done));
  const [error, code] = await fileAnswer((done) =>
    backend.download({ fromUrl: `/a b/${name}`, toPath: 'a.txt', onComplete: done }),
  );
  expect([error, code]).toEqual([true, 3]);
  expect((await fileAnswer<string>((done) => backend.read('a.txt', done)))[2]).toBe('whole');
  expect(await files.list(files.dataFolder)).toMatchObject([{ name: 'a.txt' }]);
});

test('a copy that the phone has no room for leaves no half file, which would pass for a photo', async () => {
  const files = new LocalFiles(`backend-test-${crypto.randomUUID()}`, new Faults());
  const backend = makeBackend({}, files);
  await fileAnswer((done) => backend.write('a.png', 'whole', done));
  files.copy = async (_source, folder, name) => {
    await files.write(`${folder}/${name}`, 'half');
    throw { code: 10 };
  };
  const [error, code] = await fileAnswer((done) => backend.copyTo('a.png', 'uploads', 'b.png', done));
  expect([error, code]).toEqual([true, 10]);
  expect((await fileAnswer((done) => backend.getFolderEntries('uploads', done)))[2]).toEqual([]);
  expect((await fileAnswer((done) => backend.isExist('uploads/b.png', done)))[2]).toBe(false);
});
