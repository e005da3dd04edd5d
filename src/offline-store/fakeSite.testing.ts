import { Broadcast } from '~/kernel/base/Broadcast';
import { Suspend } from '~/kernel/base/Suspend';
import { AppConfig } from '~/kernel/config/AppConfig';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { AuthorizedHttp } from '~/server/older/AuthorizedHttp';
import { CurrentUser } from '~/server/session/CurrentUser';
import { Acl } from '~/access/Acl';
import { PermissionCollection } from '~/access/PermissionCollection';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { installOlderStore } from './installOlderStore';
import type { StoreItem } from './storage/StoreItem';
import { ProjectsLoading } from './store/pulls/ProjectsLoading';

const CHUNK = 2000;

/** For tests and benchmarks: the whole older store with a logged-in user and a fake server. */
export const fakeSite = {
  /** Answers everything but the first load; a rejection is a failed request. */
  answer: (_path: string): unknown => null,
  mayRead: (_path: string): boolean => true,
  chunks: [] as string[],

  install(): void {
    AppConfig.server.serviceUrl = '';
    startDataSide.fill(async () => {});
    CurrentUser.getCurrentUser = () => ({ id: 'me', name: 'Me', organizationId: 'org', accessToken: 'secret' });
    CurrentUser.getUserId = () => 'me';
    PermissionCollection.isLoaded = true;
    Acl.hasAccessByPath = (_action, path) => fakeSite.mayRead(path);
    AuthorizedHttp.get = (url) => {
      const request = new Suspend();
      setTimeout(() => {
        Promise.resolve(read(url)).then(
          (response) => request.resolve({ response }),
          () => request.reject({ error: true }),
        );
      });
      return request;
    };
    installOlderStore();
  },

  /** From "p:project/f:folder": the item "f" below "p". Topmost projects belong to the organisation "org". */
  item(this: void, path: string, fields: object = {}): StoreItem {
    const segments = [['org', 'organization'], ...PathUtils.parsePath(path)];
    const [id, type] = segments.pop()!;
    const ancestry = segments.map(([each, kind]) => `/${each}:${kind!.toUpperCase()}`).join('');
    return { id: id!, type, name: id, ancestry, ...fields };
  },

  /** Sets the data that the next load returns. */
  serve(structures: readonly StoreItem[], others: object = {}): void {
    fakeSite.chunks = Array.from({ length: Math.floor(structures.length / CHUNK) + 1 }, (_, index) =>
      JSON.stringify({ structures: structures.slice(index * CHUNK, (index + 1) * CHUNK), ...(!index && others) }),
    );
  },

  logInAgain(): Promise<unknown> {
    Broadcast.trig(CalverinEvents.onLogout).trig(CalverinEvents.onLogin, {});
    return new Promise((resolve) => ProjectsLoading.waitProjectsLoad(resolve));
  },
};

function read(path: string): unknown {
  if (path === '/manifest/') return { id: 'manifest', firstChunkId: '0' };
  if (path.startsWith('/commands/')) return {};
  if (!path.startsWith('/manifest/')) return fakeSite.answer(path);
  const index = Number(path.split('/').at(-1));
  return {
    ...JSON.parse(fakeSite.chunks[index]!),
    nextChunkId: index + 1 < fakeSite.chunks.length ? `${index + 1}` : '',
  };
}
