import { BaseApiService } from '~/server/rest/BaseApiService';
import type { HttpRequest } from '~/server/rest/HttpRequest';
import type { PlainItem } from '~/data/core/entity/PlainItem';

export class InspectionRequestApiService extends BaseApiService<PlainItem> {
  assignReviewersInspectionRequest(id: string, data: unknown): HttpRequest {
    return this.restService.post(this.getReviewersPath(id), { data });
  }

  archiveReviewersInspectionRequest(id: string, data: unknown): HttpRequest {
    return this.restService.delete(this.getReviewersPath(id), { data });
  }

  private getReviewersPath(id: string): string {
    return `${this.resourcePath}/${id}/reviewers`;
  }
}
