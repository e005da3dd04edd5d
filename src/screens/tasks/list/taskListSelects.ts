import { Sort } from '~/data/core/specification/Sort';
import { DropDownSelectHost } from '~/page-framework/selection/DropDownSelectHost';
import type { SelectOption } from '~/page-framework/selection/OptionListClass';
import { RemarksGroupType } from './RemarksGroupType';

interface SortOption extends SelectOption {
  sort: Sort;
}

interface GroupingOption extends SelectOption {
  field: RemarksGroupType;
}

/** The ids are stored on devices. */
const SORT_OPTIONS: readonly SortOption[] = [
  { id: 'new', text: 'project.remarks.sort.byNew', sort: Sort.dsc('createdDate') },
  { id: 'old', text: 'project.remarks.sort.byOld', sort: Sort.asc('createdDate') },
  { id: 'newChanges', text: 'project.remarks.sort.byNewChanges', sort: Sort.dsc('lastModifiedDate') },
  { id: 'oldChanges', text: 'project.remarks.sort.byOldChanges', sort: Sort.asc('lastModifiedDate') },
  { id: 'important', text: 'project.remarks.sort.important', sort: Sort.dsc('important') },
];

const GROUPING_OPTIONS: readonly GroupingOption[] = [
  { id: RemarksGroupType.OFF, text: 'project.remarks.grouping.off', field: RemarksGroupType.OFF },
  { id: RemarksGroupType.ON, text: 'project.remarks.grouping.on', field: RemarksGroupType.ON },
];

/** The order of the tasks in each section. All task lists share the choice. */
export class RemarksSortSelect extends DropDownSelectHost<SortOption> {
  constructor(onSelect: (sort: Sort) => unknown) {
    super();
    this.init({
      name: 'remarks-sort',
      sortOptions: SORT_OPTIONS.map((option) => ({ ...option, icon: 'x-icon-sort' })),
      defaultSelectItem: 'new',
      onSelect: ({ sort }) => onSelect(sort),
    });
  }

  getSort(): Sort {
    return (this.getSelectedOption() ?? SORT_OPTIONS[0]!).sort;
  }
}

/** Whether the tasks are grouped by project. */
export class RemarksGroupingSelect extends DropDownSelectHost<GroupingOption> {
  constructor(onSelect: (mode: RemarksGroupType) => unknown) {
    super();
    this.init({
      name: 'remarks-grouping',
      sortOptions: GROUPING_OPTIONS.map((option) => ({ ...option, icon: 'x-icon-tree' })),
      defaultSelectItem: RemarksGroupType.OFF,
      onSelect: ({ field }) => onSelect(field),
    });
  }

  getMode(): RemarksGroupType {
    return this.getSelectedOption()?.field ?? RemarksGroupType.OFF;
  }
}
