import type { MspTask } from '~/offline-store/ms-project/MspTask';
import { DefinitionListClass } from '~/page-framework/lists/DefinitionListClass';
import { MspProjectTableClass } from './MspProjectTableClass';

/** The tasks of one schedule that the filters let through. */
export interface MspProjectGroup {
  /** The id of the project. */
  id: string;
  items: MspTask[];
}

const FIRST_PROJECTS = 5;

/** The wide view of the schedules: a table for each project. */
export class MspProjectTablesClass extends DefinitionListClass<MspProjectGroup> {
  constructor() {
    super({ template: 'msp-task/tables-row', innerClass: MspProjectTableClass, max: FIRST_PROJECTS });
  }
}
