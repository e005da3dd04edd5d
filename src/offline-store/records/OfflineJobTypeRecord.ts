import { ObjectType } from '~/vocabulary/ObjectType';
import type { StoreItem } from '../storage/StoreItem';
import { withParent } from '../storage/withParent';
import { pickFields } from './pickFields';

const FIELDS = ['ancestry', 'isFolder', 'code', 'name', 'description', 'owner', 'parentId', 'parentType', 'contractId'];

export const OfflineJobTypeRecord = {
  createNewItem: (record: StoreItem): StoreItem => ({
    ...pickFields(withParent(record), FIELDS),
    id: record.id,
    type: record.type ?? ObjectType.JOB_TYPE,
  }),
};
