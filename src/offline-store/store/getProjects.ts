import { getOrCreate } from '~/kernel/values/getOrCreate';
import type { ServerEvent } from '~/data/sync/ServerEvent';
import type { SendOptions } from '~/server/older/Http';
import type { StoreItem } from '../storage/StoreItem';
import type { LoadedData, ManifestChunk } from './pulls/LoadedData';
import { makeParentSetter } from './makeParentSetter';
import { readOverGaps } from './readOlder';
import { splitStructuresByCollections } from './pulls/splitStructuresByCollections';

interface Manifest {
  id?: string;
  firstChunkId?: string;
  lastCommandId?: string;
}

interface CommandLog {
  commands?: ServerEvent[];
  lastCommandId?: string;
}

type Read = <T>(path: string, options: SendOptions) => Promise<T | null>;

/** The timeout is long because the server may have to collect the data first. */
const MANIFEST: SendOptions = { resend: 2, timeout: 600_000 };
const COMMANDS: SendOptions = { resend: 3 };

/** Loads all of the user's data from the main server. Rejects with the failed response. */
export async function getProjects(userId: string, read: Read = readOverGaps): Promise<LoadedData> {
  const manifest = await read<Manifest>('/manifest/', MANIFEST);
  if (!manifest?.id) throw { error: true, message: 'system.serverError', response: manifest };

  const structures: Record<string, StoreItem[]> = {};
  const others: Record<string, unknown[]> = { assignments: [], users: [], roles: [], permissions: [] };
  const favorites: Record<string, string[]> = {};
  const notProcessedCommands: ServerEvent[] = [];
  const setParent = makeParentSetter();
  let lastCommandId = manifest.lastCommandId ?? '';

  for (let chunkId = manifest.firstChunkId; chunkId;) {
    const chunk = await read<ManifestChunk>(`/manifest/${manifest.id}/chunk/${chunkId}`, MANIFEST);
    const records: StoreItem[] = [];
    append(records, chunk?.structures);
    records.forEach(setParent);
    splitStructuresByCollections(records, structures);
    for (const [key, list] of Object.entries(others)) append(list, chunk?.[key as 'users']);
    for (const [type, ids] of Object.entries(chunk?.favorites ?? {})) append(getOrCreate(favorites, type, []), ids);
    append(notProcessedCommands, chunk?.notProcessedCommands);
    chunkId = chunk?.nextChunkId;
  }

  // The lists are a snapshot; the command log has what changed after it.
  const log = await readCommandLog(userId, lastCommandId, read);
  append(notProcessedCommands, log.commands);
  lastCommandId = log.lastCommandId;
  return { lists: { ...structures, ...others, favorites: [favorites] }, notProcessedCommands, lastCommandId };
}

/** Reads all commands after `lastCommandId`. Rejects with the failed response. */
export async function readCommandLog(
  userId: string,
  lastCommandId: string,
  read: Read = readOverGaps,
): Promise<{ commands: ServerEvent[]; lastCommandId: string }> {
  const commands: ServerEvent[] = [];
  for (let isMore = true; isMore;) {
    const query = lastCommandId && `?lastCommandId=${encodeURIComponent(lastCommandId)}`;
    const log = await read<CommandLog>(`/commands/read/user/${userId}${query}`, COMMANDS);
    append(commands, log?.commands);
    isMore = Boolean(log?.lastCommandId && log.lastCommandId !== lastCommandId);
    lastCommandId = log?.lastCommandId || lastCommandId;
  }
  // Command ids ascend in string order.
  const lastReadId = commands.at(-1)?.id ?? '';
  return { commands, lastCommandId: lastReadId > lastCommandId ? lastReadId : lastCommandId };
}

/**
 * One by one: a spread of a long list overflows the stack. A null, perhaps for a user who is gone, would keep all data
 * from being loaded.
 */
function append<T>(list: T[], more: readonly (T | null)[] | undefined): void {
  for (const each of more ?? []) if (each !== null) list.push(each);
}
