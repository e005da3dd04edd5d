import type { HttpRequest } from '~/server/rest/HttpRequest';
import type { ContextParts } from '~/data/core/ContextDescription';
import type { Update } from '~/data/core/CRUDRepository';
import type { PlainItem } from '~/data/core/entity/PlainItem';
import type { InspectionRequest } from './InspectionRequest';
import type { InspectionRequestApiService } from './InspectionRequestApiService';

/** Screens write requests through `InspectionRequestAggregateRepository`, together with their form and their event. */
export class InspectionRequestController {
  private readonly service;
  private readonly repository;
  private readonly api;

  constructor({
    service,
    repository,
    api,
  }: Pick<ContextParts<InspectionRequest, InspectionRequestApiService, unknown>, 'service' | 'repository' | 'api'>) {
    this.service = service;
    this.repository = repository;
    this.api = api;
  }

  /** May be called again after a save that has failed half way. */
  createInspectionRequest(request: PlainItem): Promise<InspectionRequest> {
    return this.repository.createOnce(request);
  }

  updateInspectionRequest(changes: Update<InspectionRequest>): Promise<InspectionRequest> {
    return this.service.update(changes);
  }

  /** Sends what the user has changed since `base`. The dialogs have their own words for a request that is gone. */
  updateInspectionRequestFrom(base: PlainItem, edited: PlainItem): Promise<InspectionRequest> {
    return this.repository.updateFrom(base, edited, '');
  }

  /** Rejects if the server refuses: the form and the event of a request that is still there must stay. */
  removeInspectionRequests(ids: readonly string[]): Promise<boolean> {
    return this.service.remove(ids);
  }

  /** Changes only the reviewers, at once. The dialogs change them with the rest of the request. */
  assignReviewersInspectionRequest(id: string, data: unknown): HttpRequest {
    return this.api.assignReviewersInspectionRequest(id, data);
  }

  archiveReviewersInspectionRequest(id: string, data: unknown): HttpRequest {
    return this.api.archiveReviewersInspectionRequest(id, data);
  }
}
