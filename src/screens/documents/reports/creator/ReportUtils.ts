import { TextUtils } from '~/kernel/text/TextUtils';
import { mayArriveLater } from '~/server/rest/failures/mayArriveLater';
import { showLostConnection } from '~/server/rest/failures/showLostConnection';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Specification } from '~/data/core/specification/Specification';
import { SpecificationBuilder } from '~/data/core/specification/SpecificationBuilder';
import type { Report } from '~/entities/report/Report';
import type { Task } from '~/entities/task/Task';
import { ObjectType } from '~/vocabulary/ObjectType';
import { SortOrder } from '~/vocabulary/SortOrder';
import type { ReportFormData } from './ReportFormData';

const NEWEST = {
  sort: { field: 'createdDate', order: SortOrder.DESCENDING },
  pagination: { limit: 1, offset: 0 },
};

export const ReportUtils = {
  createReportFormData: (date: Date | null, number = '', name = '', increment = false): ReportFormData => ({
    name,
    number: increment ? ReportUtils.incrementReportNumber(number) : number,
    date,
  }),

  /** "PR-14" becomes "PR-15"; a text without digits stays. */
  incrementReportNumber: (number: string): string => TextUtils.getAndIncrementLastNumber(number),

  getReportDateFromTask({ reportDate, createdDate }: Pick<Task, 'reportDate' | 'createdDate'>): Date | null {
    const time = reportDate || createdDate;
    return time ? new Date(time) : null;
  },

  createLastReportSpecification(specifications: readonly Specification[]): Specification {
    const builder = new SpecificationBuilder();
    for (const specification of specifications) builder.addSpecification(specification);
    return builder.asSpecification();
  },

  /** Returns null if there is none that the user may read, and undefined if the server could not be asked. */
  async getLastReportBySpecification(specification: Specification): Promise<Report | null | undefined> {
    try {
      const [last] = await DomainContextProvider.queryByType(ObjectType.REPORT).getWhere(specification, NEWEST);
      return last ?? null;
    } catch (failure) {
      showLostConnection('the last report could not be read', failure);
      return mayArriveLater(failure) ? undefined : null;
    }
  },

  async getNumberFromLastReport(specifications: readonly Specification[]): Promise<string | null | undefined> {
    const specification = ReportUtils.createLastReportSpecification(specifications);
    const last = await ReportUtils.getLastReportBySpecification(specification);
    return last && (last.number ?? null);
  },
};
