import { PAGE_IDS } from '~/vocabulary/PageId';
import type { AccessRules, GuardedName } from '../pages/CheckAuth';

const ALWAYS_OPEN: readonly GuardedName[] = ['project-no-data', 'search', 'workks', 'start', 'successLogin'];

/** These get no rule: each decides in its own `hasAccess`. */
const SELF_GUARDED: readonly GuardedName[] = [
  'unit-scale',
  'task-job-type-popup',
  'task-contract-popup',
  'psd-create-popup',
  'org-users-popup',
  'orgs-popup',
  'org-info',
  'filters',
  'new-item-name-popup',
];

/** All other pages are for users who are logged in, so a new page needs no line here. */
const FOR_USERS = [...PAGE_IDS, 'remarks-filters' as const].filter(
  (page) => page !== 'login' && !ALWAYS_OPEN.includes(page) && !SELF_GUARDED.includes(page),
);

/** Who may open which page. */
export const accessTable = (isLoggedIn: () => boolean, canOpen: (segment: string) => boolean): AccessRules => ({
  login: () => !isLoggedIn(),
  ...Object.fromEntries(ALWAYS_OPEN.map((page) => [page, true])),
  ...Object.fromEntries(FOR_USERS.map((page) => [page, canOpen])),
});
