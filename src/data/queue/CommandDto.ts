import type { PatchOperation } from '~/server/rest/createPatch';
import type { CommandType } from '~/vocabulary/CommandType';

/** What an update sends. */
export interface PatchData {
  ids: string[];
  patch: PatchOperation[];
  /** Names the item to the user if the server refuses the change. */
  title?: string;
  /**
   * What the `SharedLists` in the patch were before, by their paths. Commands that an older version of the app has
   * stored lack it.
   */
  formerLists?: Readonly<Record<string, readonly unknown[]>>;
  /** The state of the issue or inspection that the user has replaced. */
  seenState?: unknown;
}

/** One change of the user that waits for the server, as it is stored. */
export interface CommandDto {
  id: string;
  /** Milliseconds; the order of sending. */
  createdDate: number;
  /** For a removal, the first of the removed ids, or the item whose earlier change makes it right. */
  entityId: string;
  /** The entity type. */
  context: string;
  action: CommandType;
  /** The new item, a `PatchData`, or the removed ids. */
  data: unknown;
}
