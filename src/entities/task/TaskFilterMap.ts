import type { EntityClass } from '~/data/core/entity/entityClass';
import { TaskFilterType } from '~/vocabulary/TaskFilterType';
import { Organization } from '../organization/Organization';

/** The entity class of each filter's values. The values of other filters stay as the server sends them. */
export const TaskFilterMap: Readonly<Partial<Record<string, EntityClass>>> = {
  [TaskFilterType.AUTHOR_ORGANIZATION]: Organization,
};
