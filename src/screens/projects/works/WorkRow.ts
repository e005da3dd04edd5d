import type { Counts } from './ProjectCounts';
import type { WorkActionKind } from './WorksRights';

export interface WorkAction {
  kind: WorkActionKind;
  disabled: boolean;
}

/** What the works list draws of one work. */
export interface WorkRow extends Counts {
  id: string;
  name: string;
  actions: readonly WorkAction[];
  isRemoved: boolean;
  isArchived: boolean;
  canSelect: boolean;
  isSelected: boolean;
  isExtraInfoLoaded: boolean;
}
