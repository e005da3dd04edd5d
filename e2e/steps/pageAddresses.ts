import { idOf } from '../../local/server/sample/idOf.ts';
import { projects, sheets } from '../../local/server/sample/places.ts';
import { findScheduleTask } from '../../local/server/sample/schedules.ts';
import type { PageId } from '../../src/vocabulary/PageId.ts';
import { planId } from './planEditor.ts';
import { addressOf } from './projectPages.ts';

const { riverside, house1, sectionA } = projects;
const PSD = addressOf('project-psd', sectionA);
const PLAN = planId({ id: idOf(`folder ${sectionA.id} АР — архитектурные решения`) }, 'План 1 этажа');
const EDITOR = `#/editor/pl=${PLAN}`;
const TASK = `#/edit-task/task-id=${idOf('task 0')}`;
const PEOPLE = addressOf('project-ic', riverside);
const PHOTO = `task-attach=show-task-attach-preview/attach-id=${idOf('attachment 0 Холл-1')}`;
const MSP_TASK = `msp-task-id=${findScheduleTask(sectionA, '1.1').id}`;

/** Where each page opens in the sample. A popup that no address may open has that of the page under it. */
export const pageAddresses: Readonly<Record<PageId, string>> = {
  camera: '#/camera',
  'select-week': '#/select-week',
  help: '#/help',
  'select-time': '#/select-time',
  'app-settings': '#/app-settings',
  user: '#/user',
  'project-no-data': '#/project-no-data',
  'dashboard-projects': '#/dashboard-projects',
  'select-date': '#/select-date',
  login: '#/login',
  successLogin: '#/successLogin',
  'sheet-tasks': `#/sheet-tasks/pl=${PLAN}/st=${sheets.firstFloor.id}`,
  editor: EDITOR,
  'project-plans': addressOf('project-plans', sectionA),
  'plan-sheets': `#/plan-sheets/pl=${PLAN}`,
  'project-works': addressOf('project-works', house1),
  'project-settings': addressOf('project-settings', riverside),
  'project-psd': PSD,
  'project-all-psd': addressOf('project-all-psd', sectionA),
  'project-ic': PEOPLE,
  'select-users': '#/select-users',
  'project-remarks': addressOf('project-remarks', sectionA),
  favorite: '#/favorite',
  'project-attachments': addressOf('project-attachments', sectionA),
  'select-user': '#/select-user',
  'edit-task': TASK,
  'msp-tasks': '#/msp-tasks',
  'msp-task-tasks': `#/msp-task-tasks/${MSP_TASK}`,
  'msp-task-comments': `#/msp-task-comments/${MSP_TASK}`,
  'dash-menu': '#/dashboard-projects/dash-menu=projects',
  'unit-scale': `${EDITOR}/modal-page=unit-scale`,
  'task-job-type-popup': TASK,
  'task-contract-popup': TASK,
  layers: `${EDITOR}/layers=layers`,
  'plan-options': `${EDITOR}/plan-options=plan-options`,
  'bim-object': `#/editor/pl=${planId(projects.sectionB, 'BIM-модель, 1 этаж')}`,
  'task-create-popup': addressOf('project-remarks', projects.sectionB),
  subplans: `${EDITOR}/subplans=subplans`,
  search: `${addressOf('project-works', riverside)}/modal-page=search`,
  'psd-create-popup': `${PSD}/modal-page=psd-create-popup`,
  'org-users-popup': `${PEOPLE}/org-users-popup=org-users-popup`,
  'orgs-popup': `${PEOPLE}/orgs-popup=orgs-popup`,
  'org-info': `${PEOPLE}/org-info=org-info`,
  'show-task-attach-preview': `${TASK}/${PHOTO}`,
  filters: `${addressOf('project-remarks', sectionA)}/filters=filters`,
  'project-analytics': addressOf('project-analytics', riverside),
  'new-item-name-popup': addressOf('project-works', riverside),
  'report-list': '#/report-list',
  schedule: '#/schedule',
  'checkboard-list': '#/checkboard-list',
  checkboard: `#/checkboard/checkboard-id=${idOf('checkboard Корпус 1: отделка и инженерные сети по этажам')}`,
  'checklist-types': '#/checklist-types',
  'checklist-instances': `#/checklist-instances/form-id=${idOf('form safety-walk')}`,
  'formInstance-types': '#/formInstance-types',
  'formInstance-instances': `#/formInstance-instances/form-id=${idOf('form permit-to-work')}`,
  'view-list': '#/view-list',
  view: `#/view/view-id=${idOf('view remarks')}`,
  loodsman: addressOf('loodsman', sectionA),
};
