import type { ContextParts } from '~/data/core/ContextDescription';
import type { FeedApiService, NewPost } from './FeedApiService';
import type { FeedQuery } from './FeedQuery';
import type { Post } from './Post';

export class FeedController {
  private readonly api;
  private readonly query;

  constructor({ api, query }: Pick<ContextParts<Post, FeedApiService, FeedQuery>, 'api' | 'query'>) {
    this.api = api;
    this.query = query;
  }

  /** Resolves with the id of the post. */
  createNewPost(post: NewPost): Promise<string> {
    return this.api.createPost(post);
  }

  deletePost(id: string): Promise<void> {
    return this.api.deletePost(id);
  }

  getPostById(id: string): Promise<Post> {
    return this.query.getPostById(id);
  }
}
