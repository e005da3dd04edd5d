import { notify } from '~/kernel/ports/notify';
import { Acl } from '~/access/Acl';
import type { TreeItem } from '~/page-framework/project/TreeItem';
import { DownloadService } from '~/viewer/DownloadService';

export function downloadPlan(plan: TreeItem): void {
  if (!Acl.hasAccessByEntity('plan:download', plan)) return notify('error', 'project.access.noDownload');
  void DownloadService.start(() => DownloadService.getDownloadPlanToken([plan.id]), 'project.psd.downloadLink');
}
