import type { ServerEvent } from '~/data/sync/ServerEvent';
import type { StoreItem } from '../../storage/StoreItem';
import type { LoadKey } from './LoadKey';

/** Everything that a user may see, as the server sent it. */
export interface LoadedData {
  lists: Partial<Record<LoadKey, readonly unknown[]>>;
  /** What has changed since the server made the lists. */
  notProcessedCommands: ServerEvent[];
  lastCommandId: string;
}

/** One chunk of the user's data. */
export interface ManifestChunk {
  nextChunkId?: string;
  /** Items of all types, mixed. */
  structures?: StoreItem[];
  assignments?: unknown[];
  /** The ids of the favourite items, by type. */
  favorites?: Record<string, string[]>;
  users?: unknown[];
  roles?: unknown[];
  permissions?: unknown[];
  lastCommandId?: string;
  notProcessedCommands?: ServerEvent[];
}
