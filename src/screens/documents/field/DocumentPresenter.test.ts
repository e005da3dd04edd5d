import { beforeEach, expect, test, vi } from 'vitest';
import { MongoId } from '~/kernel/ids/MongoId';
import { notify } from '~/kernel/ports/notify';
import type { Document } from '~/entities/document/Document';
import { DocumentPresenter } from './DocumentPresenter';
import type { DocumentUIController, OnUploadEnd } from './DocumentUIController';

const SHOWN_MS = 1000;
const ACT = { id: 'act', name: 'act.pdf', url: 'files/act.pdf', status: 'UPLOADED' } as Document;
const PLAN = { url: 'https://plans.example/plan.pdf', size: 500 };

let uploads: OnUploadEnd[];
let told: string[];
let lookUp: () => Promise<Document[]>;

const controller: typeof DocumentUIController = {
  getDocumentsByIds: () => lookUp(),
  createDocument: async (_describe, onEnd) => `new${uploads.push(onEnd)}`,
  withdrawPost: () => {},
  followUpload: () => () => {},
  getQueued: () => new Map(),
};

beforeEach(() => {
  vi.useFakeTimers();
  [uploads, told] = [[], []];
  lookUp = () => Promise.resolve([ACT]);
  const stopNoting = notify.fill((_, key) => void told.push(key));
  return () => {
    stopNoting();
    vi.useRealTimers();
  };
});

const list = ({ items }: DocumentPresenter) => items.map(({ id, url, size }) => [id, url, size]);

test.each<[string, Partial<Document> | undefined, unknown[], string[]]>([
  ['its document takes its place', { name: 'plan.pdf', url: 'files/plan.pdf' }, [['new1', 'files/plan.pdf', 500]], []],
  ['it is looked up if the server had it already', {}, [['new1', 'files/plan.pdf', 500]], []],
  ['it goes if its upload is given up', undefined, [], ['attachments.errors.uploadFail']],
])('an address in the value is uploaded once: %s', async (_, document, rest, notices) => {
  const presenter = new DocumentPresenter(controller);
  await presenter.setValues([PLAN, 'act']);
  await presenter.setValues([...presenter.items]);
  expect(list(presenter)).toContainEqual(['new1', PLAN.url, 500]);
  expect(uploads).toHaveLength(1);

  lookUp = () => Promise.resolve([{ id: 'new1', name: 'plan.pdf', url: 'files/plan.pdf', size: 500 } as Document]);
  uploads[0]!(document && { id: 'new1', ...document });
  await vi.advanceTimersByTimeAsync(SHOWN_MS);
  expect([list(presenter), told]).toEqual([[...rest, ['act', ACT.url, 0]], notices]);
});

test('the end of an upload that was under way when the form was opened changes nothing in the form', async () => {
  let end: OnUploadEnd = () => {};
  const presenter = new DocumentPresenter({
    ...controller,
    getQueued: () => new Map([['act', { file: { name: 'act.pdf' }, isLoaded: false }]]),
    followUpload: (_, onEnd) => ((end = onEnd), () => {}),
  });
  await presenter.setValues(['act']);
  end(ACT);
  await vi.advanceTimersByTimeAsync(SHOWN_MS);
  expect(list(presenter)).toEqual([['act', ACT.url, 0]]);
  expect(presenter.isInForm(presenter.items)).toBe(true);
});

test('documents that cannot be looked up stay in the value, and those that are gone leave it', async () => {
  const presenter = new DocumentPresenter(controller);
  lookUp = () => Promise.reject(new Error('no connection'));
  await presenter.setValues(['act', 'gone']);
  const [added] = await presenter.addFiles([new File([''], 'photo.png')]);
  expect(presenter.documents).toMatchObject(['act', 'gone', { id: added, originalFileName: '' }]);

  lookUp = () => Promise.resolve([ACT]);
  await presenter.setValues(['act', 'gone']);
  expect(presenter.items.map(({ id }) => id)).toEqual(['act', added]);
});

test('an address that is given twice is uploaded once, and keeps its document when it is given again', async () => {
  const presenter = new DocumentPresenter(controller);
  await presenter.setValues([PLAN, PLAN]);
  expect([list(presenter), uploads.length]).toEqual([[['new1', PLAN.url, 500]], 1]);
  uploads[0]!({ id: 'new1', name: 'plan.pdf', url: PLAN.url, status: 'UPLOADED' });
  await vi.advanceTimersByTimeAsync(SHOWN_MS);
  await presenter.setValues([PLAN]);
  expect([list(presenter), uploads.length, presenter.isInForm(presenter.items)]).toEqual([
    [['new1', PLAN.url, 500]],
    1,
    false,
  ]);
});

test('an address that others have removed does not come back; a photo that their save has lacked does so once', async () => {
  const presenter = new DocumentPresenter(controller);
  void presenter.setValues([PLAN]);
  await presenter.setValues([]);
  const [added] = await presenter.addFiles([new File([''], 'photo.png')]);
  for (const values of [[], [added!], ['act']]) await presenter.setValues(values);
  expect(presenter.items.map(({ id }) => id)).toEqual(['act', added]);
  for (const values of [['act', added!], ['act']]) await presenter.setValues(values);
  expect(presenter.items.map(({ id }) => id)).toEqual(['act']);
});

test('entries that name no file cost none of the others', async () => {
  const presenter = new DocumentPresenter(controller);
  const odd = { id: {}, url: {}, name: 7, size: {} };
  await presenter.setValues([null, 'act', {}, 'act', odd, { ...odd, id: 'b', status: 'UPLOADED' }] as string[]);
  expect(presenter.renderItems.map(({ id, name }) => [id, name])).toEqual([
    ['act', ACT.name],
    ['b', '7'],
  ]);
});

test("a colleague's photos stay in the value while their files are still on their way to the server", async () => {
  const presenter = new DocumentPresenter(controller);
  const photo = MongoId.create();
  await presenter.setValues(['act', photo]);
  const [added] = await presenter.addFiles([new File([''], 'photo.png')]);
  expect(presenter.items.map(({ id }) => id)).toEqual(['act', photo, added]);
});

test('a photo that arrives while it is looked up stays, though the older answer, which lacks it, comes last', async () => {
  const presenter = new DocumentPresenter(controller);
  const photo = MongoId.create();
  let answerLate = (_found: Document[]) => {};
  lookUp = () => new Promise((resolve) => (answerLate = resolve));
  const late = presenter.setValues([photo]);
  lookUp = () => Promise.resolve([{ id: photo, name: 'photo.png' } as Document]);
  await presenter.readMissing();
  answerLate([]);
  await late;
  expect(presenter.items.map(({ id, name }) => [id, name])).toEqual([[photo, 'photo.png']]);
});

test.each([
  ['was there before', { name: 'photo.png' }, 0],
  ['has not arrived after 31 days', {}, 31],
])('a document that the server lacks leaves the value if it %s', async (_, known, days) => {
  const photo = { id: MongoId.create(), ...known };
  vi.setSystemTime(Date.now() + days * 24 * 3_600_000);
  const presenter = new DocumentPresenter(controller);
  await presenter.setValues(['act', photo]);
  expect(presenter.items.map(({ id }) => id)).toEqual(['act']);
});
