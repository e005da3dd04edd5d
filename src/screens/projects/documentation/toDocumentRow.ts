import { FileUtils } from '~/kernel/device/files/FileUtils';
import { describeArchiving } from '~/page-framework/project/describeArchiving';
import type { TabRow } from '~/page-framework/project/ListTabParams';
import type { TreeItem } from '~/page-framework/project/TreeItem';
import { PlanBGLoader } from '~/viewer/offline/PlanBGLoader';
import { BIM_EXTENSIONS } from '~/vocabulary/BIM_EXTENSIONS';
import { ObjectType } from '~/vocabulary/ObjectType';

/** A folder, a plan, a project, or the "../" row. */
export interface DocumentItem extends TreeItem {
  status?: string;
  statusMessage?: string;
  originalFileName?: string;
  genplan?: boolean;
  isRemoved?: number;
  archiveInitiator?: string;
  rightBtn?: string;
  createdDate?: number;
}

export type DocumentRow = TabRow & ReturnType<typeof toDocumentRow>;

/** Sets every field, even an empty one: a row is bound once, and then reused for other items. */
export function toDocumentRow(item: DocumentItem) {
  const { id, ancestry, type, owner, parentId, parentType, status, name, escapedName } = item;
  const extension = FileUtils.getExtension(item.originalFileName ?? '');
  const useIcon = BIM_EXTENSIONS.includes(extension);
  return {
    ...{ id, ancestry, type, owner, parentId, parentType, status, name, escapedName },
    isRemoved: item.isRemoved ?? 0,
    statusMessage: item.statusMessage ?? '',
    rightBtn: item.rightBtn ?? '',
    upload: '',
    ext: useIcon ? 'bim' : extension.toUpperCase(),
    useIcon,
    isGenplan: Boolean(item.genplan),
    // A browser keeps no plans, and hides the badge.
    cacheStatus: type === ObjectType.PLAN ? PlanBGLoader.getPlanState(id) : '',
    ...describeArchiving(item),
  };
}
