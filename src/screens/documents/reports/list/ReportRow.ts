import { EntityUtils } from '~/data/core/entity/EntityUtils';
import { Acl } from '~/access/Acl';
import type { Report } from '~/entities/report/Report';
import { getShownName } from '~/entities/user/getShownName';
import { UserUtils } from '~/entities/user/UserUtils';
import { findObjectType } from '~/vocabulary/ObjectType';
import { PolicyType } from '~/vocabulary/PolicyType';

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
  canDelete: boolean;
}

/** Reports are not in the older store, but the places above them are. */
const isOwn = ({ owner, parentId, parentType = '' }: Report) =>
  EntityUtils.isOwnEntity({ owner, id: parentId, type: findObjectType(parentType) });

export async function toReportRows(reports: readonly Report[]): Promise<ReportRow[]> {
  const ownerIds = new Set(reports.flatMap(({ owner }) => owner || []));
  const owners = await UserUtils.getUsersByIds([...ownerIds], { includeArchived: true });
  const names = new Map(owners.map((owner) => [owner.id, getShownName(owner)]));
  return reports.map((report) => {
    const { id, name = '', number = '', reportDate = 0, createdDate = 0, owner = '' } = report;
    return {
      ...{ id, name, number, reportDate, createdDate },
      ownerId: owner,
      ownerName: names.get(owner) ?? '',
      canDelete: Acl.hasAccessByEntity(PolicyType.report_delete, report, { isOwn: isOwn(report) }),
    };
  });
}
