import { platform } from '~/kernel/base/platform';
import { Query } from '~/data/core/specification/Query';
import type { ReadOptions } from '~/data/core/ReadOptions';
import type { InspectionRequest } from './InspectionRequest';
import { matchSchedule } from './matchSchedule';
import type { ScheduleFilters } from './ScheduleFilters';

/** The server fills `assignedTo` from the reviewers, so a request that it does not have yet lacks it. */
export const ASSIGNEE_FIELDS = ['assignedTo', 'reviewers'];

export class InspectionRequestQuery extends Query<InspectionRequest> {
  /** For a dialog that opens: a browser hears of no change that was made while its connection was lost. */
  getLatestInspectionRequest(id: string): Promise<InspectionRequest | undefined> {
    return platform.isNative ? this.getById(id) : this.repository.readAgain(id);
  }

  getWhereInspectionRequestList(filters: ScheduleFilters, options?: ReadOptions): Promise<InspectionRequest[]> {
    return this.search(matchSchedule(filters, ASSIGNEE_FIELDS), options);
  }
}
