import { action, makeObservable, observable, observableRef, runInAction } from 'mobx';
import { onEvents } from '~/kernel/base/onEvents';
import type { Release } from '~/kernel/base/Release';
import { MongoId } from '~/kernel/ids/MongoId';
import { notify } from '~/kernel/ports/notify';
import { isCancelled } from '~/server/rest/failures/isCancelled';
import { logFailure } from '~/server/rest/failures/logFailure';
import { showFailure } from '~/server/rest/failures/showFailure';
import { showLostConnection } from '~/server/rest/failures/showLostConnection';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { sameUser } from '~/server/session/sameUser';
import type { Document } from '~/entities/document/Document';
import type { Post, PostBody } from '~/entities/feed/Post';
import { PostType } from '~/entities/feed/PostType';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { FeedDraft, type Message } from './FeedDraft';
import { isLink } from './isLink';
import { PostsUIController } from './PostsUIController';
import { words } from './words';

/** A file on its way to the server, with its post. */
export interface UploadingFile {
  /** The id of the document that the upload creates. */
  id: string;
  /** The feed. */
  fieldId: string;
  file: File;
  isLoaded: boolean;
}

const PAGE_SIZE = 7;
const DAY_MS = 86_400_000;

/** One opening of a feed. What others write meanwhile appears at the next one. */
export class PostsPresenter {
  /** Oldest first. */
  posts: readonly Post[] = [];
  isLoadingFeed = false;
  /** The first page could not be read. */
  hasFailed = false;
  isOnline = OnlineCheck.isOnline();
  hasMore = false;
  isLoadingNewPost = false;
  /** Picked, but not yet in the upload queue. */
  formFileList: readonly File[] = [];
  uploadingFiles: readonly UploadingFile[] = [];
  /** The screen is to scroll to the newest post. */
  scrollBottom = true;
  private isShown = false;
  private readonly isSameUser = sameUser();
  private readonly draft: FeedDraft;

  constructor(
    /** A form that has not been saved yet may lack it. Posts would then belong to no feed. */
    readonly feedId: string | undefined,
    private readonly controller = PostsUIController,
  ) {
    this.draft = feedId ? FeedDraft.of(feedId) : new FeedDraft();
    this.draft.showPost = (id) => this.showNewPost(id);
    makeObservable<this, 'changeUploading'>(this, {
      posts: observableRef,
      isLoadingFeed: observable,
      hasFailed: observable,
      isOnline: observable,
      hasMore: observable,
      isLoadingNewPost: observable,
      formFileList: observableRef,
      uploadingFiles: observableRef,
      scrollBottom: observable,
      setScrollBottom: action,
      changeUploading: action,
    });
  }

  get canWrite(): boolean {
    return this.isOnline && Boolean(this.feedId);
  }

  get inputText(): string {
    return this.draft.text;
  }

  /** The texts that have left the box and are no posts yet. */
  get textsOnTheirWay(): readonly Message[] {
    return this.draft.outbox;
  }

  get isDisabledSendBtn(): boolean {
    return !this.inputText.trim();
  }

  /** Uploads go on after the release, and still become posts. */
  open(): Release {
    this.isShown = true;
    void this.init();
    const stop = onEvents(OnlineCheckEvents.changed, (state) =>
      runInAction(() => (this.isOnline = state === OnlineCheck.CONST_ONLINE)),
    );
    return () => {
      this.isShown = false;
      stop();
    };
  }

  async init(): Promise<void> {
    runInAction(() => {
      this.isLoadingFeed = true;
      this.hasFailed = false;
    });
    try {
      await this.requestPosts();
    } catch (failure) {
      showLostConnection('a feed could not be read', failure);
      // Posts that the user sends hide the button to try again. The list then reads the older ones.
      runInAction(() => (this.hasFailed = this.hasMore = true));
    }
    runInAction(() => (this.isLoadingFeed = false));
  }

  hasMorePosts = (): boolean => this.hasMore;

  async requestPostsRequestDataList(): Promise<void> {
    try {
      await this.requestPosts();
    } catch (failure) {
      logFailure('older posts could not be read', failure);
    }
  }

  addComment(text: string): void {
    this.draft.change(text);
  }

  async sendComment(): Promise<void> {
    this.setScrollBottom(true);
    try {
      await this.draft.send(async (id, typed) => {
        const type = isLink(typed) ? PostType.Link : PostType.Message;
        await this.createNewPost(id, type, { [type]: typed.trim() });
        await this.draft.showPost(id);
      });
    } catch (failure) {
      logFailure('a post could not be sent', failure);
      // In an open feed the text returns into its box.
      if (!this.isShown && this.isSameUser() && !isCancelled(failure)) notify('error', words.key('feed.notSent'));
    }
  }

  async onAddFiles(files: readonly File[]): Promise<void> {
    const { feedId } = this;
    if (!files.length || !feedId) return;
    runInAction(() => (this.formFileList = [...this.formFileList, ...files]));
    await Promise.all(files.map((file) => this.addFile(file, feedId)));
    runInAction(() => (this.scrollBottom = true));
  }

  /** The upload goes on, but no post will name it. */
  removeUploadingFile(id: string): void {
    this.controller.withdrawPost(id);
    this.changeUploading(id);
  }

  async getDocument(id: string): Promise<Document | undefined> {
    const [document] = await this.controller.getDocument(id);
    return document;
  }

  setScrollBottom(isWanted: boolean): void {
    this.scrollBottom = isWanted;
  }

  private async requestPosts(): Promise<void> {
    const { feedId, posts } = this;
    if (!feedId) return;
    // The clock of the device may be slow, and the newest posts would be missing.
    const timestamp = posts[0]?.createdDate ?? Date.now() + DAY_MS;
    runInAction(() => (this.isLoadingNewPost = true));
    try {
      const page = await this.controller.getPosts(feedId, {
        pagination: { mode: 'timestamp', before: PAGE_SIZE, timestamp },
      });
      runInAction(() => {
        const known = new Set(this.posts.map(({ id }) => id));
        this.posts = [...page.filter(({ id }) => !known.has(id)), ...this.posts];
        this.hasMore = page.length >= PAGE_SIZE;
      });
    } finally {
      runInAction(() => (this.isLoadingNewPost = false));
    }
  }

  private createNewPost(id: string, type: PostType, body: PostBody): Promise<string> {
    const post = { id, feedId: this.feedId!, groupId: null, isSystem: false, type, body } as const;
    return this.controller.createPost(post);
  }

  /** If the post cannot be read, it appears at the next opening. */
  private async showNewPost(id: string): Promise<void> {
    try {
      const post = await this.controller.getPostById(id);
      runInAction(() => {
        // The first page may have brought it.
        this.posts = [...this.posts.filter((each) => each.id !== id), post];
        this.scrollBottom = true;
      });
    } catch (failure) {
      logFailure('a new post could not be read', failure);
    }
  }

  /** Lists each file as soon as it is in the queue: a small one may have arrived before a large one is prepared. */
  private async addFile(file: File, fieldId: string): Promise<void> {
    const added: UploadingFile[] = [];
    const post = { id: MongoId.create(), feedId: fieldId };
    try {
      const id: string = await this.controller.createDocument(
        file,
        post,
        (document) => void this.onDoneUploadFile(id, post.id, document),
      );
      added.push({ id, fieldId, file, isLoaded: false });
    } catch (failure) {
      showFailure(failure);
    }
    runInAction(() => {
      this.uploadingFiles = [...this.uploadingFiles, ...added];
      this.formFileList = this.formFileList.filter((each) => each !== file);
    });
  }

  private async onDoneUploadFile(id: string, postId: string, document?: Partial<Document>): Promise<void> {
    if (!this.isSameUser() || !this.uploadingFiles.some((entry) => entry.id === id)) return;
    if (document) {
      this.changeUploading(id, { isLoaded: true });
      await this.draft.showPost(postId);
    } else notify('error', 'attachments.errors.uploadFail');
    this.changeUploading(id);
  }

  /** Without changes, the entry leaves the list. */
  private changeUploading(id: string, changes?: Partial<UploadingFile>): void {
    this.uploadingFiles = this.uploadingFiles.flatMap((entry) => {
      if (entry.id !== id) return entry;
      return changes ? { ...entry, ...changes } : [];
    });
  }
}
