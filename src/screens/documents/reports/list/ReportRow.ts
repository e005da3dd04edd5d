import type { Report } from '~/entities/report/Report';
import { UserUtils } from '~/entities/user/UserUtils';

/** What the list shows of a report. */
export interface ReportRow {
  id: string;
  /** The name of the file, with its extension. */
  name: string;
  number: string;
  reportDate: number;
  createdDate: number;
  ownerId: string;
  ownerName: string;
}

export async function toReportRows(reports: readonly Report[]): Promise<ReportRow[]> {
  const owners = await UserUtils.getUsersByIds([...new Set(reports.flatMap(({ owner }) => owner || []))]);
  const names = new Map(owners.map(({ id, name }) => [id, name]));
  return reports.map(({ id, name = '', number = '', reportDate = 0, createdDate = 0, owner = '' }) => ({
    ...{ id, name, number, reportDate, createdDate },
    ownerId: owner,
    ownerName: names.get(owner) ?? '',
  }));
}
