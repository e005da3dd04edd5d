import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { Document } from '~/entities/document/Document';
import type { FeedPage, NewPost } from '~/entities/feed/FeedApiService';
import type { Post } from '~/entities/feed/Post';
import { ObjectType } from '~/vocabulary/ObjectType';
import { DocumentUIController, type OnUploadEnd } from '../field/DocumentUIController';

/** Reads and writes the posts of feeds, and the documents that they name. */
export const PostsUIController = {
  async getPosts(feedId: string, options: { pagination?: FeedPage }): Promise<Post[]> {
    await awaitStartContexts();
    return DomainContextProvider.queryByType(ObjectType.FEED).getFeedById(feedId, options);
  },

  /** Resolves with the id of the post. */
  createPost: (post: NewPost): Promise<string> =>
    DomainContextProvider.controllerByType(ObjectType.FEED).createNewPost(post),

  getPostById: (id: string): Promise<Post> => DomainContextProvider.controllerByType(ObjectType.FEED).getPostById(id),

  getDocument: (id: string): Promise<Document[]> => DocumentUIController.getDocumentsByIds([id]),

  /** Resolves to the new document's id as soon as the file is in the upload queue. Its end includes the post. */
  createDocument: (file: File, post: { id: string; feedId: string }, onEnd: OnUploadEnd): Promise<string> =>
    DocumentUIController.createDocument((documents) => documents.createUploadObjectFromFile(file), onEnd, post),

  withdrawPost: (documentId: string): void => DocumentUIController.withdrawPost(documentId),
};
