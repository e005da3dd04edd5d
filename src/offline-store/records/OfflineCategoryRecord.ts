import type { EscapedHtml } from '~/kernel/text/escapeHtml';
import type { StoreItem } from '../storage/StoreItem';
import { withParent } from '../storage/withParent';
import { escapeField } from './escapeField';
import { pickFields } from './pickFields';

export interface OlderCategory extends StoreItem {
  name?: string;
  escapedName?: EscapedHtml;
  /** A group of categories. */
  folder?: boolean;
}

const FIELDS = ['ancestry', 'name', 'type', 'ownerId', 'parentId', 'parentType', 'archivedDate'];

export const OfflineCategoryRecord = {
  createNewItem: (record: StoreItem): OlderCategory => ({
    ...pickFields(withParent(record), FIELDS),
    id: record.id,
    escapedName: escapeField(record.name || record.email),
    // The entities know the same flag as `isFolder`.
    folder: Boolean(record.isFolder ?? record.folder),
  }),
};
