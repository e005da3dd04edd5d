import type { EscapedHtml } from '~/kernel/text/escapeHtml';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import { Acl } from '~/access/Acl';
import type { Project } from '~/entities/project/Project';
import { describeArchiving } from '~/page-framework/project/describeArchiving';
import { ItemRules } from '~/page-framework/project/ItemRules';
import type { EntityRef } from '~/vocabulary/EntityRef';
import { datesLine } from '../datesLine';
import { ProjectCounts } from './ProjectCounts';

export type ProjectRow = ReturnType<typeof makeProjectRow>;

/** A project's row in the older lists. Every field is set, because `kv-watch` binds only fields that exist. */
export function makeProjectRow(project: EntityRef & Partial<Project>) {
  const { id, type, ancestry, name, owner, parentId, parentType, odataId, isRemoved = 0 } = project;
  return {
    ...{ id, type, ancestry, name, owner, parentId, parentType, odataId, isRemoved },
    escapedName: project.escapedName ?? ('' as EscapedHtml),
    subTitle: datesLine(project),
    isRoot: ItemRules.isRoot(project),
    isReadOnly: ItemRules.isReadOnly(project),
    canRemove: Acl.hasAccessByEntity('project:delete', project, { isOwn: EntityUtils.isOwnEntity(project) }),
    isSelected: false,
    ...describeArchiving(project),
    ...ProjectCounts.get(id),
  };
}
