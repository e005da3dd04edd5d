import { ContractorParentInfo } from '~/kernel/values/objects/ContractorParentInfo';
import { JobTypesEvents } from '~/vocabulary/events/entities/JobTypesEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { OfflineJobTypeRecord } from '../records/OfflineJobTypeRecord';
import { AbstractCollection } from './AbstractCollection';

export const JobTypesCollection = new AbstractCollection({
  name: 'job-types',
  kind: ObjectType.JOB_TYPE,
  load: 'jobTypes',
  priority: 11,
  createStructure: OfflineJobTypeRecord.createNewItem,
  parentOf: (jobType) => ContractorParentInfo.getParentInfo(jobType).id,
  ...JobTypesEvents,
});
