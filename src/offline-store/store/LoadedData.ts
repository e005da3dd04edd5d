import type { ServerEvent } from '~/data/sync/ServerEvent';
import type { StoreItem } from '../storage/StoreItem';
import type { LoadKey } from './LoadKey';

/** Everything that a user may see, as the server sent it. */
export interface LoadedData {
  lists: Partial<Record<LoadKey, readonly unknown[]>>;
  /** What has changed since the server made the lists. */
  notProcessedCommands: ServerEvent[];
  lastCommandId: string;
}

/** One piece of the user's data. */
export interface ManifestChunk {
  nextChunkId?: string;
  /** Of all types, told apart by their `type`. */
  structures?: StoreItem[];
  assignments?: unknown[];
  /** Ids by the type of what they name. */
  favorites?: Record<string, string[]>;
  users?: unknown[];
  roles?: unknown[];
  permissions?: unknown[];
  lastCommandId?: string;
  notProcessedCommands?: ServerEvent[];
}
