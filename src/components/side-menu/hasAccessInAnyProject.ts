import { CurrentUser } from '~/server/session/CurrentUser';
import { Acl } from '~/access/Acl';
import { MainCollections } from '~/offline-store/store/MainCollections';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { Right } from '~/vocabulary/Right';

/** Whether the user holds a right on at least one project, or on the organisation. */
export function hasAccessInAnyProject(right: Right): boolean {
  const isRefusedInAll = MainCollections.walkInEntities(ObjectType.PROJECT, ({ id }) => !Acl.hasAccess(right, id));
  const organizationId = CurrentUser.getCurrentUser()?.organizationId ?? null;
  return !isRefusedInAll || Acl.hasAccess(right, organizationId, ObjectType.ORGANIZATION);
}
