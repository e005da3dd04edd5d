import { platform } from '~/kernel/base/platform';
import { Query } from '~/data/core/Query';
import type { ReadOptions } from '~/data/core/ReadOptions';
import type { InspectionRequest } from './InspectionRequest';
import { matchSchedule } from './matchSchedule';
import type { ScheduleFilters } from './ScheduleFilters';

export class InspectionRequestQuery extends Query<InspectionRequest> {
  /** For a dialog that opens: a browser hears of no change that was made while its connection was lost. */
  getLatestInspectionRequest(id: string): Promise<InspectionRequest | undefined> {
    return platform.isNative ? this.getById(id) : this.repository.readAgain(id);
  }

  getWhereInspectionRequestList(filters: ScheduleFilters, options?: ReadOptions): Promise<InspectionRequest[]> {
    return this.search(matchSchedule(filters), options);
  }
}
