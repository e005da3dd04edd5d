import { action, makeObservable, observable, observableRef, runInAction } from 'mobx';
import { Broadcast } from '~/kernel/base/Broadcast';
import { MongoId } from '~/kernel/ids/MongoId';
import { sameUser } from '~/server/session/sameUser';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';

export interface Message {
  id: string;
  text: string;
  /** Rejects if the server may not have the post. */
  create: (id: string, text: string) => Promise<unknown>;
}

const drafts = new Map<string, FeedDraft>();

/** What the user has typed into a feed and the server has not confirmed. It outlives the screen of the feed. */
export class FeedDraft {
  text = '';
  /** On their way, one after the other. */
  outbox: readonly Message[] = [];
  /** The server may have it nevertheless. */
  private failed?: Message;
  private readonly isSameUser = sameUser();

  constructor() {
    makeObservable<this, 'takeBack'>(this, {
      text: observable,
      outbox: observableRef,
      change: action,
      takeBack: action,
    });
  }

  /** The draft of a feed, until the logout. */
  static of(feedId: string): FeedDraft {
    if (!drafts.size) Broadcast.one(CalverinEvents.onLogout, () => drafts.clear());
    const draft = drafts.get(feedId) ?? new FeedDraft();
    drafts.set(feedId, draft);
    return draft;
  }

  change(text: string): void {
    this.text = text;
  }

  /** Empties the box at once. If a post fails, its text returns, with those that were to follow. */
  async send(create: Message['create']): Promise<void> {
    const { text, failed, outbox } = this;
    if (!text.trim()) return;
    // The server answers a known id with the post that it has, so other words need an id of their own.
    const id = failed?.text === text ? failed.id : MongoId.create();
    runInAction(() => {
      this.outbox = [...outbox, { id, text, create }];
      this.text = '';
    });
    if (outbox.length) return;
    try {
      for (let next = this.outbox[0]; next && this.isSameUser(); next = this.outbox[0]) {
        await next.create(next.id, next.text);
        runInAction(() => (this.outbox = this.outbox.slice(1)));
        this.failed = undefined;
      }
    } catch (failure) {
      this.takeBack();
      throw failure;
    }
  }

  private takeBack(): void {
    const { outbox } = this;
    this.outbox = [];
    this.failed = outbox[0];
    this.text = [...outbox.map(({ text }) => text), this.text].filter(Boolean).join('\n');
  }
}
