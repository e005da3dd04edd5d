import { PolicyType } from '~/vocabulary/PolicyType';

/** Task lists of people with this policy begin with their own tasks, which only suits contractors. */
const OWN_TASKS_FIRST = 'user:filterAssignToMe';

export const allPolicies: string[] = Object.values(PolicyType).filter((policy) => policy !== OWN_TASKS_FIRST);

/** The policies that only the administrator has. */
const ADMINISTRATION =
  /^(1c:update|ancestry|group:(create|delete|permission)|org:(create|delete)|reportRule|trash:erase|user:(delete|import|lock|update))/;

export const siteManagerPolicies = allPolicies.filter((policy) => !ADMINISTRATION.test(policy));

function policies(rights: Record<string, string>): string[] {
  return Object.entries(rights).flatMap(([word, actions]) => actions.split(' ').map((action) => `${word}:${action}`));
}

/** What everybody who works on some project may read everywhere. */
export const commonPolicies = policies({
  org: 'read',
  contractor: 'read',
  contract: 'read',
  jobType: 'read',
  category: 'read',
  normative: 'read',
});

export const contractorPolicies = policies({
  user: 'filterAssignToMe',
  page: 'works dcd remarks',
  project: 'read',
  folder: 'read',
  plan: 'read editor:tasks editor:measurement',
  task: 'read create updateOwn deleteOwn setCompletedAssign setOpenedOwn allowAssign',
  comment: 'read create deleteOwn',
  attachment: 'read create deleteOwn',
});

/** These people read, and get no tasks. */
export const workerPolicies = policies({
  page: 'works dcd remarks',
  project: 'read',
  folder: 'read',
  plan: 'read',
  task: 'read',
  comment: 'read',
  attachment: 'read',
});

export const inspectorPolicies = policies({
  page: 'works dcd remarks ic',
  project: 'read',
  folder: 'read',
  plan: 'read download editor:annotations editor:tasks editor:measurement',
  annotation: 'create delete',
  mspTask: 'read',
  task: 'read create update setOpened setCompleted setVerified assignUser allowAssign allowAuthor allowMailing report:generate',
  comment: 'read create deleteOwn',
  attachment: 'read create deleteOwn',
  report: 'create deleteOwn',
});
