import { makeObservable, observableRef, runInAction } from 'mobx';
import { MongoId } from '~/kernel/ids/MongoId';
import { sameUser } from '~/server/session/sameUser';
import { Draft } from '~/components/drafts/Draft';
import { keepDrafts } from '~/components/drafts/keepDrafts';

export interface Message {
  id: string;
  text: string;
  /** Rejects if the server may not have the post. */
  create: (id: string, text: string) => Promise<unknown>;
}

/** What the user has typed into a feed and the server has not confirmed. */
export class FeedDraft extends Draft {
  static readonly of = keepDrafts(() => new FeedDraft());
  /** The messages that are on their way to the server, one after the other. */
  outbox: readonly Message[] = [];
  /**
   * Shows a post that has arrived. Set by the newest opening of the feed, which need not be the one that has sent it.
   */
  showPost: (id: string) => Promise<void> = async () => {};
  /** The last message that could not be sent. The server may have it nevertheless. */
  private failed?: Message;
  private readonly isSameUser = sameUser();

  constructor() {
    super();
    makeObservable(this, { outbox: observableRef });
  }

  override get unsentText(): string {
    return [...this.outbox, this].flatMap(({ text }) => text || []).join('\n');
  }

  /** Empties the box at once. If a post fails, its text returns, with those that were to follow. */
  async send(create: Message['create']): Promise<void> {
    const { text, failed, outbox } = this;
    if (!text.trim()) return;
    // The server answers a known id with the post that it has, so other words need an id of their own.
    const id = failed?.text === text ? failed.id : MongoId.create();
    runInAction(() => {
      this.outbox = [...outbox, { id, text, create }];
      this.change('');
    });
    if (outbox.length) return;
    try {
      for (let next = this.outbox[0]; next && this.isSameUser(); next = this.outbox[0]) {
        await next.create(next.id, next.text);
        runInAction(() => (this.outbox = this.outbox.slice(1)));
        this.failed = undefined;
      }
      // The session has ended, and the others wait for the next one of their user.
      if (this.outbox.length) throw undefined;
    } catch (failure) {
      const unsent = this.outbox;
      this.failed = unsent[0];
      runInAction(() => {
        this.outbox = [];
        this.takeBack(...unsent.map(({ text }) => text));
      });
      throw failure;
    }
  }
}
