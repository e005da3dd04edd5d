import type { PlainItem } from './entity/PlainItem';

/** Where a repository writes to: the server at once, or the queue of commands. */
export interface WriteStrategy {
  create(item: Partial<PlainItem>): Promise<PlainItem>;
  /** `before` and `after` are the whole item, `changes` only what the caller changes, with the id. */
  update(before: PlainItem, after: PlainItem, changes: Partial<PlainItem>): Promise<PlainItem | undefined>;
  remove(ids: readonly string[]): Promise<boolean>;
}
