import { RemarksFiltersConst } from '~/vocabulary/RemarksFiltersConst';

const { EMPTY_ASSIGN_USER, EMPTY_CATEGORY } = RemarksFiltersConst;

/** The users of the tasks below, with their organisations. */
export const filterUsers = [
  { id: 'orlova', type: 'user', organizationId: 'builder' },
  { id: 'petrov', type: 'user', organizationId: 'contractor' },
] as const;

const task = (id: string, fields: object) => ({ id, type: 'task', ancestry: '/p:PROJECT', state: 'opened', ...fields });

export const tasksToFilter = [
  task('crack', {
    ...{ title: 'Crack in the plaster', code: '17', owner: 'orlova', assignUsers: ['petrov', 'nair'] },
    ...{ categoryIds: ['plaster', 'walls'], mailingList: ['orlova'], points: [{ x: 1, y: 2 }], important: true },
    ...{ createdDate: 1500, dueDate: 3000, reportType: 'report' },
  }),
  task('socket', {
    ...{ title: 'Socket 17 is loose', code: '18', owner: 'petrov', assignUsers: [], categoryIds: ['electrical'] },
    ...{ state: 'completed', createdDate: 2500, dueDate: 4000, completeDate: 5000, isReopened: true, points: null },
  }),
  task('untitled', { owner: 'petrov', createdDate: 500, reportDate: 700, archivedDate: 9000, docNumber: '14-2022' }),
] as const;

type Filters = readonly (readonly [key: string, value: unknown])[];

/** The filters as they are stored, what the server is asked for them, and the tasks that pass. */
export const taskFilterCases: readonly (readonly [Filters, query: object, passed: readonly string[]])[] = [
  [[], {}, ['crack', 'socket', 'untitled']],
  [[['createdDateBegin', 1500]], { 'createdDate.gte': 1500 }, ['crack', 'socket']],
  [[['createdDateEnd', 1500]], { 'createdDate.lte': 1500 }, ['crack', 'untitled']],
  [
    [
      ['dueDateBegin', 3001],
      ['dueDateEnd', 4000],
    ],
    { 'dueDate.gte': 3001, 'dueDate.lte': 4000 },
    ['socket'],
  ],
  [[['reportDateEnd', 700]], { 'reportDate.lte': 700 }, ['untitled']],
  [[['today', '1000,2000']], { 'createdDate.gte': 1000, 'createdDate.lte': 2000 }, ['crack']],
  [[['month', 5]], {}, ['crack', 'socket', 'untitled']],
  [
    [
      ['createdDateBegin', 400],
      ['week', '1000,2000'],
    ],
    { 'createdDate.gte': 1000, 'createdDate.lte': 2000 },
    ['crack'],
  ],
  [[['overDueToday', 5000]], { 'dueDate.lt': 5000, state: 'opened' }, ['crack']],
  [[['overDueCompleteDate', true]], { overDueActualCompleteDate: true }, ['socket']],
  [[['assignUserOrg', 'contractor']], { assignUserOrg: 'contractor' }, ['crack']],
  [[['ownerOrg', 'contractor']], { ownerOrg: 'contractor' }, ['socket', 'untitled']],
  [[['owner', 'orlova,clarke']], { owner: 'orlova,clarke' }, ['crack']],
  [[['assignUsers', 'nair,clarke']], { assignUser: 'nair,clarke' }, ['crack']],
  [[['assignUsers', EMPTY_ASSIGN_USER]], { noAssignUser: true }, ['socket', 'untitled']],
  [[['reportType', 'report']], { reportType: 'report' }, ['crack']],
  [[['categories', 'walls,electrical']], { categories: 'walls,electrical' }, ['crack', 'socket']],
  [[['categories', EMPTY_CATEGORY]], { noCategories: true }, ['untitled']],
  [[['nontd', true]], { noNtd: true }, ['crack', 'socket']],
  [[['untitled', true]], { noTitle: true }, ['untitled']],
  [[['userAttention', 'orlova']], { userAttention: 'orlova' }, ['crack']],
  [[['isReopened', true]], { isReopened: true }, ['socket']],
  [[['important', true]], { important: true }, ['crack']],
  [[['onPlan', true]], { onPlan: true }, ['crack']],
  [[['archived', true]], { isArchived: true }, ['untitled']],
  // A key that nobody knows is left out.
  [
    [
      ['planId', 'p1'],
      ['important', true],
    ],
    { important: true },
    ['crack'],
  ],
];
