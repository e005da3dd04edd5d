import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AppConfig } from '~/kernel/config/AppConfig';
import { CurrentUser } from '~/server/session/CurrentUser';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { StandardContext } from '~/data/core/StandardContext';
import { ArchiveServiceClass } from '~/data/rest/ArchiveServiceClass';
import { RecordingRestService } from '~/data/rest/RecordingRestService.testing';
import { User } from '../user/User';
import { UserCollection } from '../user/UserCollection';
import { FeedContextClass } from './FeedContextClass';

const author = { id: 'ann', name: 'Ann', organization: 'Roofs', avatar: 'a1' };

beforeEach(() => {
  vi.spyOn(UserCollection, 'whenLoaded').mockResolvedValue(true);
  vi.spyOn(CurrentUser, 'getUserId').mockReturnValue('ann');
  UserCollection.addUsers([EntityMapper.toDomainEntity(User, author)]);
});
afterEach(() => vi.restoreAllMocks());

function makeFeed(answer: unknown) {
  const rest = new RecordingRestService(() => answer);
  const context = new StandardContext(FeedContextClass, { restService: rest, archive: new ArchiveServiceClass(rest) });
  return { rest, feed: context.query() };
}

test('a post has its kind, and its author if he is known', async () => {
  const { feed } = makeFeed([{ id: '1', type: 'link', authorId: 'ann' }, { id: '2', authorId: 'bob' }, { id: '3' }]);
  const [mine, strange, ownerless] = await feed.getFeedById('f');
  const avatar = `${AppConfig.server.storageUrl}/a1/100`;
  expect(mine).toMatchObject({ type: 'feed', typeOfPost: 'link', isMyMessage: true, user: { ...author, avatar } });
  for (const post of [strange, ownerless]) expect([post!.user, post!.isMyMessage]).toEqual([undefined, false]);
});

test('a feed is read around a time, and may be empty', async () => {
  const { rest, feed } = makeFeed(null);
  const pagination = { mode: 'timestamp', before: 7, timestamp: 5 } as const;
  expect([await feed.getFeedById('f', { pagination }), await feed.getFeedById('f')]).toEqual([[], []]);
  expect(rest.requests).toEqual([
    'GET /feed/feeds/f/posts?mode=timestamp&before=7&timestamp=5',
    'GET /feed/feeds/f/posts',
  ]);
});
