import { expect, onTestFinished, test, vi } from 'vitest';
import type { FileUpload } from '~/kernel/device/files/FileBackend';
import { AttachmentUploadProcessor } from './AttachmentUploadProcessor';
import { HttpRequest } from '~/server/rest/HttpRequest';
import { UploadCodes } from './UploadCodes';
import type { UploadItem } from './UploadProcessor';

const LIMIT_MS = 300_000;
const OPTIONS = { resend: 3, timeout: LIMIT_MS, onUploadProgress: () => {}, makeNew: async () => {} };

test('a transfer of the phone that has fallen silent is given up, and one that goes on is not', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  let transfer: FileUpload = {};
  const files = { upload: (_url: string, _path: string, options: FileUpload) => void (transfer = options) };
  const processor = new AttachmentUploadProcessor('files', 'https://site/up', { files, isNative: () => true });
  const item = { id: 'u', data: { type: 'nativeUpload', id: 'wall' } } as UploadItem;
  const failed = vi.fn();
  processor.request({ item }, OPTIONS).then(() => {}, failed);

  for (const loaded of [1, 2, 3]) {
    await vi.advanceTimersByTimeAsync(LIMIT_MS - 1);
    transfer.onProgress!(3, loaded);
  }
  expect(failed).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(LIMIT_MS);
  expect(failed).toHaveBeenCalledWith({ code: UploadCodes.noAnswer });
  expect(transfer.aborted).toBe(true);
});

test.each([
  ['roof.jpg', 'image/jpeg'],
  ['1234', 'image/jpeg'],
  ['Floor 1.dwg', 'application/octet-stream'],
])('a phone that knows no type of "%s" sends it as %s', (originalName, expected) => {
  const upload = vi.fn();
  const processor = new AttachmentUploadProcessor('files', 'https://site/up', {
    files: { upload },
    isNative: () => true,
  });
  const item = { id: 'u', data: { type: 'fileSelect', id: 'a', originalName, mimeType: '' } } as UploadItem;
  processor.request({ item }, OPTIONS).then(
    () => {},
    () => {},
  );
  expect(upload.mock.lastCall![2]).toMatchObject({ mimeType: expected });
});

test('a marked picture replaces its photo, but never the marks of somebody else', async () => {
  const site = 'https://site/';
  const pictures = new Map([['wall', { content: 'bare', version: 0 }]]);
  let fate: 'answered' | 'unanswered' | 'lost' = 'answered';
  const store = (id: string, content: string) =>
    void pictures.set(id, { content, version: (pictures.get(id)?.version ?? 0) + 1 });
  const rest = {
    uploadBase64: (path: string, { data }: { data: string }) => {
      if (fate !== 'lost') store(new URL(path).searchParams.get('id')!, atob(data.split(',')[1]!));
      return new HttpRequest(fate === 'answered' ? Promise.resolve({}) : Promise.reject({ code: 1000 }), () => {});
    },
  };
  const readAttachment = async (id: string) => ({
    ancestry: '/tower:PROJECT/t1:TASK',
    urlToFile: site + pictures.get(id)!.version,
  });
  const readStored = async () => new Blob([pictures.get('wall')!.content]);
  const parts = { rest: rest as never, readAttachment, readStored, isNative: () => false };
  const processor = new AttachmentUploadProcessor('files', 'https://site/up', parts);
  const mark = (content: string, seen: number) => {
    const object = `data:image/jpeg;base64,${btoa(content)}`;
    const data = { type: 'base64', id: 'wall', attachId: 'wall', object, formerAddress: `${site}${seen}` };
    return { item: { id: content, userId: 'ann', data } as UploadItem };
  };
  const send = async (upload: ReturnType<typeof mark>, becomes: typeof fate = 'answered') => {
    fate = becomes;
    const makeNew = async (data: UploadItem['data']) => void (upload.item.data = data);
    await processor.request(upload, { ...OPTIONS, makeNew }).then(
      () => processor.onRemove(upload, 'sent'),
      () => {},
    );
    return [...pictures.values()].map(({ content }) => content);
  };

  // The user goes on marking before the first picture has arrived, and its first answer is lost.
  const first = mark('A', 0);
  await send(first, 'unanswered');
  expect(await send(first)).toEqual(['A']);
  expect(await send(mark('A+A', 0))).toEqual(['A+A']);

  // A colleague is quicker than the second attempt.
  const late = mark('A+A+A', 0);
  expect(await send(late, 'lost')).toEqual(['A+A']);
  store('wall', 'B');
  expect(await send(late)).toEqual(['B', 'A+A+A']);
  expect(late.item.data).toMatchObject({ parentId: 't1', parentType: 'task', owner: 'ann' });
  expect(late.item.data).not.toHaveProperty('formerAddress');
});
