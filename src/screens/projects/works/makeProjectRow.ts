import type { EscapedHtml } from '~/kernel/text/escapeHtml';
import type { Project } from '~/entities/project/Project';
import { describeArchiving } from '~/page-framework/project/describeArchiving';
import { ItemRules } from '~/page-framework/project/ItemRules';
import type { EntityRef } from '~/vocabulary/EntityRef';
import { datesLine } from '../datesLine';
import { ProjectCounts } from './ProjectCounts';

export type ProjectRow = ReturnType<typeof makeProjectRow>;

/** What the older lists show of a project. Every field is there from the start: only those are bound. */
export function makeProjectRow(project: EntityRef & Partial<Project>) {
  const { id, type, ancestry, name, owner, parentId, parentType, odataId, isRemoved = 0 } = project;
  return {
    ...{ id, type, ancestry, name, owner, parentId, parentType, odataId, isRemoved },
    escapedName: project.escapedName ?? ('' as EscapedHtml),
    subTitle: datesLine(project),
    isRoot: ItemRules.isRoot(project),
    isReadOnly: ItemRules.isReadOnly(project),
    isSelected: false,
    ...describeArchiving(project),
    ...ProjectCounts.get(id),
  };
}
