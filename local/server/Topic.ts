import type { Hono } from 'hono';
import type { Env } from './Env.ts';
import type { StoredEvent } from './state/EventFeed.ts';
import type { Item } from './state/Item.ts';

/** Routes by the path that they are mounted at. */
export type Routes = Readonly<Record<`/${string}`, Hono<Env>>>;

export interface TopicParts {
  /** Below "/nrs", for logged-in users. */
  main?: Routes;
  /** Below "/platform", for logged-in users. */
  platform?: Routes;
  /** Below "/rs", for logged-in users. */
  older?: Routes;
  /** Below the space's own address, for everybody: `c.var.rights` is not set here. */
  open?: Routes;
  /** What a new space gets in addition to the common sample. A busy space is one for large amounts of data. */
  sample?: (isBusy: boolean) => { items?: Item[]; events?: StoredEvent[] };
}

/**
 * Requests that the common resource does not answer, with their sample data. Every `Topic` that a file in `topics/`
 * exports is served; there is no list to add it to. A topic declares its state in its own file, with `memoryState` or
 * `savedState`.
 */
export class Topic {
  constructor(readonly parts: TopicParts) {}
}
