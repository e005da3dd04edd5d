import { PlanStatus } from '~/entities/plan/PlanStatus';
import { ObjectType } from '~/vocabulary/ObjectType';

const { ORGANIZATION, PROJECT, FOLDER, PLAN, SHEET, TASK, CONTRACT, JOB_TYPE } = ObjectType;

/** The names and marks of the older store. */
export const CollectionsConsts = {
  ENTITY_TYPE: {
    ...ObjectType,
    CHECK_ITEM: 'checkItem',
    PROJECT_TASK: 'projectTask',
    SHEET_TASK: 'sheetTask',
    CHART: 'chart',
  },
  /** The chain of contractors, which stands beside the project tree. */
  ODATA_TYPE: { ORGANIZATION, CONTRACT, JOB_TYPE },
  PROJECT: {
    CONST_TYPES: { project: PROJECT, folder: FOLDER, plan: PLAN, organization: ORGANIZATION, task: TASK, sheet: SHEET },
    CONST_SORT: { alpha: 'alpha', startDate: 'startDate', path: 'path', ancestry: 'ancestry' },
    CONST_PLAN_STATUS: PlanStatus,
    CONST_RMTYPE_NOREMOVE: 0,
    CONST_RMTYPE_PROCESS: 1,
    CONST_RMTYPE_REMOVE: 2,
  },
} as const;
