import { type EscapedHtml, escapeHtml } from '~/kernel/text/escapeHtml';
import { toShownText } from '~/kernel/text/toShownText';
import { ObjectType } from '~/vocabulary/ObjectType';
import { CollectionsConsts } from '../CollectionsConsts';
import type { StoreItem } from '../storage/StoreItem';
import { withParent } from '../storage/withParent';

/** A project, folder or plan, with all further fields that the server has sent. */
export interface TreeItem extends StoreItem {
  type: string;
  name?: string;
  escapedName: EscapedHtml;
  /** Only plans have one. */
  status?: string;
  version?: string;
  /** 0: not removed; 1: its removal is under way; 2: removed. */
  isRemoved: number;
  /** Taken over from an accounting system, and so read-only. */
  odataId?: string;
  attributes?: Readonly<Record<string, string | undefined>>;
  startDate?: number;
}

const { CONST_PLAN_STATUS: PLAN_STATUS, CONST_RMTYPE_NOREMOVE: NOT_REMOVED } = CollectionsConsts.PROJECT;

export function createByType(record: StoreItem): TreeItem {
  const { isRemoved, status } = record as Partial<TreeItem>;
  // Other programs fill the same servers, and one name that is no text would keep all data from being loaded.
  const name = toShownText(record.name);
  return {
    ...withParent(record),
    name,
    escapedName: escapeHtml(name ?? ''),
    isRemoved: isRemoved || NOT_REMOVED,
    // Old plans may have none.
    ...(record.type === ObjectType.PLAN && { status: status || PLAN_STATUS.NORMAL }),
  } as TreeItem;
}
