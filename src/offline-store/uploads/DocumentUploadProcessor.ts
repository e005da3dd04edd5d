import { HttpRequest } from '~/server/rest/HttpRequest';
import { sameUser } from '~/server/session/sameUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { NewPost } from '~/entities/feed/FeedApiService';
import { PostType } from '~/entities/feed/PostType';
import { ObjectType } from '~/vocabulary/ObjectType';
import { AttachmentUploadProcessor } from './AttachmentUploadProcessor';
import { codeOf, UploadCodes } from './UploadCodes';
import type { Upload, UploadEnd, UploadRequest, UploadRequestOptions } from './UploadProcessor';

async function sendPost(post: NewPost): Promise<void> {
  await awaitStartContexts();
  await DomainContextProvider.controllerByType(ObjectType.FEED).createNewPost(post);
}

/**
 * Sends the files of new documents. One that was added to a feed stays in the queue until its post has been written
 * too: if the app is closed in between, the next start goes on.
 */
export class DocumentUploadProcessor extends AttachmentUploadProcessor {
  /** What the server has answered to files whose posts are still missing, by upload. */
  private readonly answers = new Map<string, unknown>();

  constructor(
    name: string,
    private readonly createPost = sendPost,
    parts?: ConstructorParameters<typeof AttachmentUploadProcessor>[2],
  ) {
    super(name, undefined, parts);
  }

  override request(upload: Upload, options: UploadRequestOptions): UploadRequest {
    const { id, data } = upload.item;
    if (this.answers.has(id)) return new HttpRequest(this.writePost(upload), () => {});
    const file = super.request(upload, options);
    return data.post ? new HttpRequest(this.receive(upload, file), () => file.cancel()) : file;
  }

  override onRemove(upload: Upload, end: UploadEnd): void {
    this.answers.delete(upload.item.id);
    super.onRemove(upload, end);
  }

  private async receive(upload: Upload, file: UploadRequest): Promise<unknown> {
    const isSameUser = sameUser();
    const answer: unknown = await new Promise((resolve, reject) => {
      file.then(resolve, (failure) => {
        // After a lost answer, the server may say that it has the document.
        if (codeOf(failure) === UploadCodes.duplicate) resolve({});
        else reject(failure);
      });
    });
    this.answers.set(upload.item.id, answer);
    // The post would be the next user's. The upload goes on when its own user is back.
    if (!isSameUser()) throw undefined;
    return this.writePost(upload);
  }

  private async writePost({ item }: Upload): Promise<unknown> {
    // The user may have withdrawn it meanwhile.
    const { post, additionalData } = item.data;
    const { id } = additionalData!.createDocument as { id: string };
    const common = { groupId: null, isSystem: false, type: PostType.File } as const;
    if (post) await this.createPost({ ...common, ...post, body: { attachments: [id] } });
    return this.answers.get(item.id);
  }
}
