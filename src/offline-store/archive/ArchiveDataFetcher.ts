import { logFailure } from '~/server/rest/failures/logFailure';
import type { StoreItem } from '../storage/StoreItem';
import type { ArchiveRequest } from '../store/pulls/DataProcessor';
import { readOlder } from '../store/readOlder';

export interface ArchiveAnswer {
  structures: StoreItem[];
  /** The users who archived these items. */
  users: StoreItem[];
}

function pathOf({ id, type, parentId, parentType, allDescendants }: ArchiveRequest): string | undefined {
  const path = (...pieces: string[]) => `/archive/${pieces.map(encodeURIComponent).join('/')}`;
  if (parentId && parentType) {
    const query = [type && `byType=${type}`, allDescendants !== undefined && `recursive=${allDescendants}`];
    return [path(parentType, parentId), query.filter(Boolean).join('&')].filter(Boolean).join('?');
  }
  if (!type) return undefined;
  return id ? path('get', type, id) : path('type', type);
}

/** Asks the main server for archived items. */
export class ArchiveDataFetcher {
  constructor(private readonly read: (path: string) => Promise<StoreItem | StoreItem[] | null> = readOlder) {}

  /** Resolves to undefined if the request failed or the query is incomplete. */
  async getData(query: ArchiveRequest): Promise<ArchiveAnswer | undefined> {
    const path = pathOf(query);
    if (!path) return undefined;
    const answer = await this.read(path).catch((failure: unknown) =>
      logFailure('the archive could not be read', failure),
    );
    if (answer === undefined) return undefined;
    const users: StoreItem[] = [];
    const structures = [answer ?? []].flat().map((record) => {
      const typed = { ...record, type: record.type ?? query.type };
      const user = record.archiveInitiator as StoreItem | string | null | undefined;
      if (!user || typeof user === 'string') return typed;
      users.push(user);
      return { ...typed, archiveInitiator: user.id };
    });
    return { structures, users };
  }
}
