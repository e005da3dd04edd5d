import { platform } from '~/kernel/base/platform';
import { LsStorage } from '~/kernel/storage/LsStorage';
import { AppInstanceId } from '~/server/rest/AppInstanceId';
import type { RestService } from '~/server/rest/RestService';
import { CurrentUser } from '~/server/session/CurrentUser';
import { SyncServiceName } from '~/vocabulary/SyncServiceName';
import type { EventSource } from './EventsBroker';
import { type SyncOptions, SyncService } from './SyncService';

/** Follows the platform server, which keeps its events elsewhere. */
export class PlatformSyncService extends SyncService {
  constructor(contexts: readonly EventSource[], restService: Pick<RestService, 'get' | 'post'>, options?: SyncOptions) {
    super(contexts, restService, {
      socketKey: 'additionalWsStream',
      name: SyncServiceName.PLATFORM,
      lastEvent: platform.isNative ? new LsStorage('platform-last-event') : undefined,
      ...options,
    });
  }

  protected override async askForNewest(): Promise<{ id: string } | undefined> {
    const queryParams = { initiator: CurrentUser.getUserId(), sort: 'createDate', limit: 1 };
    return (await this.restService.get<{ id: string }[]>('/eventstorage/event', { queryParams }))[0];
  }

  protected override askForReplay(lastId: string): PromiseLike<unknown> {
    const queryParams = { lastId, appInstanceId: AppInstanceId };
    return this.restService.get('/eventstorage/synchronization', { queryParams });
  }
}
