import type { ComponentProps } from 'react';
import { flushSync } from 'react-dom';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { notify } from '~/kernel/ports/notify';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { ScreenProviders } from '../root/ScreenProviders';
import { FileUploader } from './FileUploader';
import { FileUploaderV2 } from './FileUploaderV2';
import type { UploadEntry } from './UploadEntry';

const MEGABYTE = 1024 * 1024;

const notices = vi.fn();
const onAddFiles = vi.fn((_files: File[]) => Promise.resolve<string[]>([]));
let place: HTMLElement;
let root: Root;

const fileOf = (name: string, size = 1) => new File([new Uint8Array(size)], name);
const documents = (count: number) =>
  Array.from({ length: count }, (_, index) => ({ id: `${index}`, name: `${index}.dwg`, url: '' }));

function draw(props: Partial<ComponentProps<typeof FileUploader>>): void {
  const uploader = (
    <FileUploader
      documentList={[]}
      getUploadingFilesMapByIds={() => new Map()}
      onAddFiles={onAddFiles}
      fileMaxSize={1}
      canAddFile
      {...props}
    />
  );
  flushSync(() => root.render(<ScreenProviders>{uploader}</ScreenProviders>));
}

const input = () => place.querySelector('input');

function pick(...files: File[]): void {
  const picked = new DataTransfer();
  for (const file of files) picked.items.add(file);
  input()!.files = picked.files;
  input()!.dispatchEvent(new Event('change', { bubbles: true }));
}

beforeAll(() => speakInTests('en'));

beforeEach(() => {
  notify.fill((_, text) => notices(text));
  notices.mockClear();
  onAddFiles.mockClear();
  place = document.body.appendChild(document.createElement('div'));
  root = createRoot(place);
});

afterEach(() => {
  root.unmount();
  place.remove();
});

test.each([
  ['of exactly the largest size', 0, [fileOf('a.PDF', MEGABYTE)], ['a.PDF'], []],
  [
    'too large or of a foreign type',
    0,
    [fileOf('a.pdf', MEGABYTE + 1), fileOf('b.heic'), fileOf('A&B.heic'), fileOf('d.png')],
    ['d.png'],
    ['File size must be less then 1 Mb - a.pdf', 'Unsupported file type - b.heic, A&amp;B.heic'],
  ],
  [
    'more than there is room for',
    7,
    ['a.pdf', 'b.pdf', 'c.pdf'].map((name) => fileOf(name)),
    [],
    ['You can upload only 9 files'],
  ],
])('files %s: the good ones are added, each reason is told once, with names', async (_, stored, files, added, told) => {
  draw({ documentList: documents(stored) });
  pick(...files);
  await expect.poll(() => notices.mock.calls.flat()).toEqual(told);
  await expect.poll(() => onAddFiles.mock.calls.flat(2).map(({ name }) => name)).toEqual(added);
});

test('the box for new files goes when there are nine, each of which counts once while it is being uploaded', () => {
  const uploads = new Map(documents(8).map(({ id, name }) => [id, { file: name, isLoaded: false }]));
  const uploading = { uploadingFilesIds: [...uploads.keys()], getUploadingFilesMapByIds: () => uploads };
  draw({ documentList: documents(8), ...uploading });
  expect(input()).not.toBeNull();
  draw({ documentList: documents(9) });
  expect(input()).toBeNull();
});

test('a picked file shows until its upload takes its place, and the upload in place of its document', async () => {
  let start = (_ids: string[]) => {};
  onAddFiles.mockImplementationOnce(() => new Promise((resolve) => (start = resolve)));
  const uploads = new Map<string, UploadEntry>([['new', { file: 'folder/plan.dwg', isLoaded: false }]]);
  const getUploadingFilesMapByIds = (ids: readonly string[]) =>
    new Map([...uploads].filter(([id]) => ids.includes(id)));
  const names = () => [...place.querySelectorAll('[title]')].map((element) => element.getAttribute('title'));

  draw({ getUploadingFilesMapByIds });
  pick(fileOf('picked.dwg'));
  await expect.poll(names).toEqual(['picked.dwg']);
  start(['new']);
  await expect.poll(names).toEqual(['plan.dwg']);
  draw({ getUploadingFilesMapByIds, documentList: [{ id: 'new', name: 'stored.dwg', url: '' }] });
  expect(names()).toEqual(['plan.dwg']);
  uploads.clear();
  draw({ getUploadingFilesMapByIds, documentList: [{ id: 'new', name: 'stored.dwg', url: '' }] });
  expect(names()).toEqual(['stored.dwg']);
});

test.each(['stored', 'waiting for a signal'])(
  'of several photos with one name, the one that was tapped opens: %s',
  async (how) => {
    const photos = ['/mark.svg?1', '/mark.svg?2'].map((url) => ({ id: url, name: 'image.jpg', url }));
    const waiting = how === 'stored' ? [] : photos;
    const uploads = new Map(waiting.map(({ id, name, url }) => [id, { file: { name }, url, isLoaded: false }]));
    draw({ documentList: photos, uploadingFilesIds: [...uploads.keys()], getUploadingFilesMapByIds: () => uploads });
    place.querySelector<HTMLElement>('img[src$="?2"]')!.click();
    const shown = () => document.querySelector('.yarl__slide_current img')?.getAttribute('src');
    await expect.poll(shown).toBe('/mark.svg?2');
    // The address of a waiting photo ends with its upload: a viewer that leads to others would show them black.
    expect(Boolean(document.querySelector('.yarl__navigation_next'))).toBe(how === 'stored');
  },
);

test('a photo that has failed without a network is shown once the server answers', async () => {
  vi.spyOn(OnlineCheck, 'isAnswering').mockReturnValue(true);
  draw({ documentList: [{ id: 'a', name: 'crack.png', url: '/mark.svg' }] });
  const photo = () => place.querySelector('img');
  photo()!.dispatchEvent(new Event('error'));
  await expect.poll(photo).toBeNull();
  await expect
    .poll(() => {
      Broadcast.trig(OnlineCheckEvents.checked);
      return photo();
    })
    .not.toBeNull();
});

test("a task's panel lists the newest file first, below the uploads", () => {
  const items = [
    { id: 'a', name: 'first.dwg', createdDate: '01 jan 2024 9:07', owner: { name: 'A & B' } },
    { id: 'b', name: 'second.dwg', createdDate: '02 jan 2024 9:07', isError: true },
    { id: 'c', name: 'third.dwg' },
  ];
  const uploads = new Map<string, UploadEntry>([['c', { file: { name: 'third again.dwg' }, isLoaded: false }]]);
  const toActions = vi.fn(() => []);
  const panelOf = (files: typeof items) => (
    <FileUploaderV2
      items={files}
      toActions={toActions}
      fileMaxSize={1}
      canAddFile
      onAddFiles={onAddFiles}
      uploadingFilesIds={['c']}
      getUploadingFilesMapByIds={(ids) => new Map([...uploads].filter(([id]) => ids.includes(id)))}
    />
  );
  flushSync(() => root.render(<ScreenProviders>{panelOf(items)}</ScreenProviders>));
  const rows = [...place.querySelectorAll('[title]')].map((name) => [name.textContent, name.nextSibling?.textContent]);
  expect(rows).toEqual([
    ['third again.dwg', 'Waiting to be sent'],
    ['second.dwg', 'Loading error'],
    ['first.dwg', '01 jan 2024 9:07 • A & B'],
  ]);

  toActions.mockClear();
  const changed = { ...items[0]!, name: 'renamed.dwg' };
  flushSync(() => root.render(<ScreenProviders>{panelOf(items.with(0, changed))}</ScreenProviders>));
  expect(toActions.mock.calls, 'only the changed row is drawn again').toEqual([[changed]]);
});
