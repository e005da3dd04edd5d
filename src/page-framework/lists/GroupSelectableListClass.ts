import { SelectableListClass } from './SelectableListClass';

/** One group of a grouped list. */
export { SelectableListClass as GroupSelectableListClass };
