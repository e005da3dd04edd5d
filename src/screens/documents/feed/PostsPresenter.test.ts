import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { MongoId } from '~/kernel/ids/MongoId';
import { notify } from '~/kernel/ports/notify';
import { CurrentUser } from '~/server/session/CurrentUser';
import type { Post } from '~/entities/feed/Post';
import type { NewPost } from '~/entities/feed/FeedApiService';
import { DraftStorage } from '~/offline-store/storage/DraftStorage';
import type { OnUploadEnd } from '../field/DocumentUIController';
import { PostsPresenter } from './PostsPresenter';
import type { PostsUIController } from './PostsUIController';

const NOW = 1_000_000;
const HOUR_MS = 3_600_000;

let sent: NewPost[];
let asked: (number | undefined)[];
let uploads: OnUploadEnd[];
let withdrawn: string[];
let pages: Post[][];
let answer: () => Promise<void>;
let prepare: () => void;

beforeEach(() => {
  // A draft outlives its test.
  vi.spyOn(CurrentUser, 'getUserId').mockReturnValue(MongoId.create());
  vi.spyOn(Date, 'now').mockReturnValue(NOW);
  [sent, asked, uploads, withdrawn, pages] = [[], [], [], [], []];
  answer = () => Promise.resolve();
  return () => void vi.restoreAllMocks();
});

const post = (time: number) => ({ id: `p${time}`, createdDate: time }) as Post;
const pageOf = (...times: number[]) => times.map(post);

const server: typeof PostsUIController = {
  getPosts: async (_feedId, { pagination }) => {
    asked.push(pagination?.timestamp);
    return pages.shift() ?? [];
  },
  async createPost(created) {
    sent.push(created);
    await answer();
    return created.id;
  },
  getPostById: async (id) => ({ id, createdDate: NOW }) as Post,
  getDocument: async () => [],
  withdrawPost: (id) => void withdrawn.push(id),
  async createDocument(file, _post, onEnd) {
    if (file.name === 'broken') throw new Error('no such file');
    const id = `d${uploads.push(onEnd)}`;
    if (file.name === 'large') await new Promise((resolve) => (prepare = () => resolve(undefined)));
    return id;
  },
};

const open = (feedId?: string) => new PostsPresenter(feedId, server);

test('older pages are asked for by the oldest post, and stand above', async () => {
  pages = [pageOf(20, 21, 22, 23, 24, 25, 26), pageOf(18, 19, 20)];
  const feed = open('f');
  await feed.init();
  expect(feed.hasMorePosts()).toBe(true);
  await feed.requestPostsRequestDataList();
  // The clock of the device may be slow.
  expect(asked[0]).toBeGreaterThan(NOW + HOUR_MS);
  expect(asked[1]).toBe(20);
  expect(feed.posts.map(({ createdDate }) => createdDate)).toEqual([18, 19, 20, 21, 22, 23, 24, 25, 26]);
  expect(feed.hasMorePosts()).toBe(false);
});

test('after a failed first page, the older posts can still be read below a post that was sent meanwhile', async () => {
  pages = [pageOf(18, 19)];
  const getPosts = vi
    .fn<typeof server.getPosts>((...query) => server.getPosts(...query))
    .mockRejectedValueOnce(new Error('no answer'));
  const feed = new PostsPresenter('f', { ...server, getPosts });
  feed.addComment('Hello');
  await Promise.all([feed.init(), feed.sendComment()]);
  expect(feed.hasMorePosts()).toBe(true);
  await feed.requestPostsRequestDataList();
  expect(feed.posts.map(({ createdDate }) => createdDate)).toEqual([18, 19, NOW]);
});

test.each([
  ['https://a.example/x?y=1', 'link', 'https://a.example/x?y=1'],
  ['ftp://a.example/plan.pdf', 'link', 'ftp://a.example/plan.pdf'],
  [' https://a.example', 'message', 'https://a.example'],
  ['see https://a.example', 'message', 'see https://a.example'],
  ['HTTPS://a.example', 'message', 'HTTPS://a.example'],
  ['javascript:alert(1)', 'message', 'javascript:alert(1)'],
  ['  \n', undefined, undefined],
])('%j is sent as a %s', async (typed, type, text) => {
  const feed = open('f');
  feed.addComment(typed);
  await feed.sendComment();
  expect(sent.map((each) => [each.type, each.body])).toEqual(type ? [[type, { [type]: text }]] : []);
});

test('a text leaves the box when it is sent, and returns in front of newer ones if that fails, also to a feed that was closed', async () => {
  const endings: { accept: () => void; refuse: () => void }[] = [];
  answer = () =>
    new Promise((accept, reject) => endings.push({ accept, refuse: () => reject(new Error('no answer')) }));
  const texts = () => sent.map(({ body }) => (body as { message: string }).message);
  const write = (feed: PostsPresenter, text: string) => {
    feed.addComment(text);
    return feed.sendComment();
  };
  const closed = open('f');
  const sending = write(closed, 'First');
  void closed.sendComment();
  void write(closed, 'Second');
  closed.addComment('Third');
  expect([texts(), closed.inputText]).toEqual([['First'], 'Third']);
  expect(closed.textsOnTheirWay.map(({ text }) => text)).toEqual(['First', 'Second']);
  const told = vi.fn();
  onTestFinished(notify.fill((_variant, key) => told(key)));
  endings[0]!.refuse();
  await sending;
  expect(told.mock.calls).toEqual([['feed.notSent']]);
  const feed = open('f');
  expect([feed.inputText, open('other').inputText]).toEqual(['First\nSecond\nThird', '']);
  expect(feed.textsOnTheirWay).toEqual([]);

  // The same text has the same id, by which the server knows it. With another one it would drop the new words.
  for (const [index, text] of ['First', 'First', 'First!'].entries()) {
    const ending = write(feed, text);
    endings[index + 1]!.refuse();
    await ending;
    feed.addComment('');
  }
  const [first, ...others] = sent.map(({ id }) => id);
  expect(others.map((id) => id === first)).toEqual([true, true, false]);

  feed.addComment('Mine');
  const userId = CurrentUser.getUserId();
  const inputs = [MongoId.create(), userId].map((id) => {
    vi.spyOn(CurrentUser, 'getUserId').mockReturnValue(id);
    return open('f').inputText;
  });
  expect(inputs).toEqual(['', 'Mine']);
});

test('a message appears in its feed although that was closed and opened again while it was on its way', async () => {
  let arrive = () => {};
  answer = () => new Promise((resolve) => (arrive = resolve));
  const closed = open('f');
  closed.addComment('Hello');
  const sending = closed.sendComment();
  const feed = open('f');
  await feed.init();
  expect([feed.textsOnTheirWay.length, feed.posts.length]).toEqual([1, 0]);
  arrive();
  await sending;
  expect([feed.textsOnTheirWay.length, feed.posts.length]).toEqual([0, 1]);
});

test('each uploaded file shows its post, but not one that was withdrawn or given up', async () => {
  const feed = open('f');
  await feed.onAddFiles(['a', 'b', 'c', 'd'].map((name) => new File([], name)));
  expect(feed.uploadingFiles.map(({ id }) => id)).toEqual(['d1', 'd2', 'd3', 'd4']);
  feed.removeUploadingFile('d2');
  expect(withdrawn).toEqual(['d2']);
  uploads[0]!({ id: 'd1' });
  uploads[1]!({ id: 'd2' });
  uploads[2]!();
  await expect.poll(() => feed.posts.length).toBe(1);
  await expect.poll(() => feed.uploadingFiles.map(({ id }) => id)).toEqual(['d4']);
});

test('a small file becomes a post while a large one is still being prepared', async () => {
  const feed = open('f');
  const adding = feed.onAddFiles(['small', 'large', 'broken'].map((name) => new File([], name)));
  await expect.poll(() => feed.formFileList.map(({ name }) => name)).toEqual(['large']);
  uploads[0]!({ id: 'd1' });
  await expect.poll(() => feed.posts.length).toBe(1);
  prepare();
  await adding;
  expect(feed.uploadingFiles.map(({ id }) => id)).toEqual(['d2']);
});

test('a phone keeps a message until the server has it', async () => {
  const save = vi.spyOn(DraftStorage, 'save');
  const feed = open('f');
  let arrive = () => {};
  answer = () => new Promise((resolve) => (arrive = resolve));
  feed.addComment('Crane at 7');
  const sending = feed.sendComment();
  await expect.poll(() => save.mock.lastCall).toEqual(['f', 'Crane at 7']);
  await new Promise((resolve) => setTimeout(resolve, 600));
  expect(save.mock.lastCall).toEqual(['f', 'Crane at 7']);
  arrive();
  await sending;
  await expect.poll(() => save.mock.lastCall).toEqual(['f', '']);
});
