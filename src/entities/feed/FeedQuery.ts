import { CurrentUser } from '~/server/session/CurrentUser';
import type { CRUDRepository } from '~/data/core/CRUDRepository';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import type { PlainItem } from '~/data/core/entity/PlainItem';
import { Query } from '~/data/core/specification/Query';
import { AvatarImageSize } from '../user/AvatarImageSize';
import { getShownName } from '../user/getShownName';
import { UserCollection } from '../user/UserCollection';
import { UserUtils } from '../user/UserUtils';
import type { FeedApiService, FeedPage } from './FeedApiService';
import type { Post, PostAuthor } from './Post';

function findAuthor(id: unknown): PostAuthor | null {
  const user = UserUtils.getUserById(id as string | undefined);
  if (!user) return null;
  const avatar = user.avatar ? UserUtils.getFullAvatarPath(user.avatar, AvatarImageSize.Small) : '';
  return { ...EntityMapper.toPlainObject(user), name: getShownName(user), avatar };
}

/** The server keeps a post's kind in `type`, which entities need for their own. */
function toPost({ type, authorId, ...fields }: PlainItem): PlainItem {
  const isMyMessage = Boolean(authorId) && CurrentUser.itsMe(authorId as string);
  return { ...fields, typeOfPost: type, user: findAuthor(authorId), isMyMessage };
}

export class FeedQuery extends Query<Post> {
  constructor(
    repository: CRUDRepository<Post>,
    private readonly api: FeedApiService,
  ) {
    super(repository);
  }

  /** Oldest first. */
  async getFeedById(feedId: string, { pagination }: { pagination?: FeedPage } = {}): Promise<Post[]> {
    return this.toPosts(await this.api.getFeed(feedId, pagination));
  }

  async getPostById(id: string): Promise<Post> {
    const [post] = await this.toPosts([await this.api.getPostById(id)]);
    return post!;
  }

  private async toPosts(records: readonly PlainItem[]): Promise<Post[]> {
    await UserCollection.whenLoaded();
    return this.repository.toEntities(records.map(toPost));
  }
}
