import { BaseApiService } from '~/server/rest/BaseApiService';
import type { PlainItem } from '~/data/core/entity/PlainItem';
import type { PostBody } from './Post';
import type { PostType } from './PostType';

export interface NewPost {
  id: string;
  feedId: string;
  groupId: null;
  isSystem: false;
  type: PostType;
  body: PostBody;
}

/** The posts of a feed that were created around a time. */
export interface FeedPage {
  mode: 'timestamp';
  timestamp: number;
  /** How many posts before the time. */
  before?: number;
  /** How many posts after it. */
  after?: number;
}

export class FeedApiService extends BaseApiService<PlainItem> {
  async getFeed(feedId: string, page?: FeedPage): Promise<PlainItem[]> {
    // The id is an answer in a form, which others can write.
    const path = `${this.resourcePath}/feeds/${encodeURIComponent(feedId)}/posts`;
    const posts = await this.restService.get<PlainItem[] | null>(path, { queryParams: { ...page } });
    return posts?.length ? posts : [];
  }

  /** Resolves with the id of the post. The server knows a repeated request by it. */
  createPost(post: NewPost): Promise<string> {
    return this.restService.post<string>(`${this.resourcePath}/posts`, { data: post, isRepeatable: true }).asPromise();
  }

  async deletePost(id: string): Promise<void> {
    await this.restService.delete(`${this.resourcePath}/posts/${id}`, { data: {} });
  }

  getPostById(id: string): Promise<PlainItem> {
    return this.restService.get<PlainItem>(`${this.resourcePath}/posts/${id}`).asPromise();
  }
}
