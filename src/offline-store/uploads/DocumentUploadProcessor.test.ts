import { expect, test } from 'vitest';
import { HttpRequest } from '~/server/rest/HttpRequest';
import { CurrentUser } from '~/server/session/CurrentUser';
import { UploadType } from '~/vocabulary/UploadType';
import { DocumentUploadProcessor } from './DocumentUploadProcessor';
import type { Upload } from './UploadProcessor';

const OPTIONS = { resend: 3, timeout: 1000, onUploadProgress: () => {}, makeNew: async () => {} };
const LOST = { code: 1000 };
const DUPLICATE = { code: 192 };

/** What happens to the file and to its post at each attempt; between them the app may be closed. */
test.each<[string, ({ file?: object; post?: object } | 'restart' | 'withdraw' | 'next user')[], string[]]>([
  ['follows its file', [{}], ['file', 'post']],
  ['is written later, without the file again', [{ post: LOST }, {}], ['file', 'post', 'post']],
  ['outlives the app', [{ post: LOST }, 'restart', {}], ['file', 'post', 'file', 'post']],
  ['follows a file whose answer was lost', [{ file: LOST }, { file: DUPLICATE }], ['file', 'file', 'post']],
  ['can be withdrawn', [{ post: LOST }, 'withdraw', {}], ['file', 'post']],
  ['is never the next user’s', ['next user', {}], ['file']],
])('the post of a file %s', async (_, steps, expected) => {
  const sent: string[] = [];
  let fate: { file?: object; post?: object } = {};
  let isHandedOver = false;
  const end = (failure?: object) => (failure ? Promise.reject(failure) : Promise.resolve({ name: 'a' }));
  const upload = () => {
    sent.push('file');
    const answer = end(fate.file);
    if (isHandedOver) CurrentUser.setUser({ id: 'bob', accessToken: 'b' });
    return new HttpRequest(answer, () => {});
  };
  const makeProcessor = () =>
    new DocumentUploadProcessor(
      'documents',
      async ({ id, feedId, body }) => {
        expect([id, feedId, body]).toEqual(['p', 'f', { attachments: ['d'] }]);
        sent.push('post');
        await end(fate.post);
      },
      { rest: { upload } as never, isNative: () => false },
    );
  CurrentUser.setUser({ id: 'ann', accessToken: 'a' });
  let processor = makeProcessor();
  const data = {
    type: UploadType.DOCUMENT_SELECT,
    post: { id: 'p', feedId: 'f' } as { id: string; feedId: string } | undefined,
  };
  const item = { id: 'u', data: { ...data, additionalData: { createDocument: { id: 'd' } } } };
  for (const step of steps) {
    if (step === 'restart') processor = makeProcessor();
    else if (step === 'withdraw') item.data.post = undefined;
    else if (step === 'next user') isHandedOver = true;
    else {
      fate = step;
      const request = processor.request({ item, content: new Blob(['x']) } as unknown as Upload, OPTIONS);
      await new Promise<void>((resolve) =>
        request.then(
          () => resolve(),
          () => resolve(),
        ),
      );
    }
  }
  expect(sent).toEqual(expected);
});
