import type { PlainItem } from './entity/PlainItem';

/** Where a repository writes to: the server at once, or the queue of commands. */
export interface WriteStrategy {
  create(item: Partial<PlainItem>): Promise<PlainItem>;
  /**
   * `before` and `after` are the whole item, `changes` only what the caller changes, with the id. `isUncertain` after a
   * lost answer: `before` lacks what the server may have.
   */
  update(
    before: PlainItem,
    after: PlainItem,
    changes: Partial<PlainItem>,
    isUncertain: boolean,
  ): Promise<PlainItem | undefined>;
  /**
   * `leaderId` names an item whose earlier change makes this removal right: if the server refuses that change, the
   * items stay.
   */
  remove(ids: readonly string[], leaderId?: string): Promise<boolean>;
}
