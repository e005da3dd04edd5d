import { ObjectType } from '~/vocabulary/ObjectType';
import type { StoreItem } from '../storage/StoreItem';
import { withParent } from '../storage/withParent';
import { pickFields } from './pickFields';

export interface OlderContract extends StoreItem {
  contractorId?: string;
  /** The projects that it covers. */
  objectIds?: readonly string[];
}

const FIELDS = [
  ...['ancestry', 'name', 'number', 'code', 'isFolder', 'description', 'owner', 'archivedDate'],
  ...['parentId', 'parentType', 'contractorId', 'objectIds'],
];

export const OfflineContractRecord = {
  createNewItem: (record: StoreItem): OlderContract => ({
    ...pickFields(withParent(record), FIELDS),
    id: record.id,
    type: record.type ?? ObjectType.CONTRACT,
  }),
};
