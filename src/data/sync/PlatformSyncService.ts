import { platform } from '~/kernel/base/platform';
import { AppConfig } from '~/kernel/config/AppConfig';
import { LsStorage } from '~/kernel/storage/LsStorage';
import { AppInstanceId } from '~/server/rest/AppInstanceId';
import type { QueryParams } from '~/server/rest/QueryBuilder';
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
    if (!AppConfig.server.additionalServiceUrl) return undefined;
    const own = await this.askForOne({ initiator: CurrentUser.getUserId(), sort: 'createDate' });
    // A new user has caused no event yet, but must not miss those of others. The oldest of them would have all events
    // replayed.
    return own ?? this.askForNewestOfAll();
  }

  protected override askForNewestOfAll(): Promise<{ id: string } | undefined> {
    return this.askForOne({ sort: 'createDate:cba' });
  }

  /** Only a phone has a local copy that needs missed events. */
  protected override async askForReplay(lastId: string): Promise<void> {
    if (!platform.isNative || !AppConfig.server.additionalServiceUrl) return;
    const queryParams = { lastId, appInstanceId: AppInstanceId };
    await this.restService.get('/eventstorage/synchronization', { queryParams });
  }

  private async askForOne(conditions: QueryParams): Promise<{ id: string } | undefined> {
    const queryParams = { ...conditions, limit: 1 };
    return (await this.restService.get<{ id: string }[]>('/eventstorage/event', { queryParams }))[0];
  }
}
