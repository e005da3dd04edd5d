import type { EntityClass } from '~/data/core/entityClass';
import { TaskFilterType } from '~/vocabulary/TaskFilterType';
import { Organization } from '../organization/Organization';

/** What the values of a filter are. Those of the others stay as the server sends them. */
export const TaskFilterMap: Readonly<Partial<Record<string, EntityClass>>> = {
  [TaskFilterType.AUTHOR_ORGANIZATION]: Organization,
};
