import { BaseApiService } from '~/server/rest/BaseApiService';
import type { HttpRequest } from '~/server/rest/HttpRequest';
import type { QueryParams } from '~/server/rest/QueryBuilder';
import { RestService } from '~/server/rest/RestService';
import type { ServerEvent } from '~/data/sync/ServerEvent';

/** Reads the events that the server has stored. */
export class ActivityApiService extends BaseApiService<ServerEvent> {
  constructor() {
    super(new RestService(), '/event');
  }

  getActivities(query?: QueryParams): HttpRequest<ServerEvent[]> {
    return this.getItems(query);
  }
}
