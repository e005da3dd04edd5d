import { ObjectType } from '~/vocabulary/ObjectType';
import type { EntityType } from './entityTypes.ts';

const STAMPS: Readonly<Record<string, string>> = {
  accepted: 'acceptedStatusModification',
  completed: 'completedStatusModification',
};

/** The statuses of a building's objects. The server notes who set each of them, and when. */
export const bimType: EntityType = {
  type: ObjectType.BIM_OBJECT,
  path: '/bim',
  erases: true,
  policies: {
    read: 'plan:read',
    create: 'annotation:create',
    update: 'annotation:create',
    delete: 'annotation:create',
  },
  complete(object, before, _items, userId) {
    const stamp = STAMPS[String(object.status)];
    const date = Date.now();
    return {
      ...object,
      statusUpdateUserId: userId,
      statusUpdateDate: object.statusUpdateDate ?? date,
      ...(stamp && object.status !== before?.status && { [stamp]: { date, userId } }),
    };
  },
};
