import { EventBus } from '~/kernel/base/EventBus';
import { PermissionEvents } from '~/vocabulary/events/entities/PermissionEvents';
import { AclClass } from '~/access/Acl';
import { PermissionCollectionClass } from '~/access/PermissionCollection';
import type { PolicyType } from '~/vocabulary/PolicyType';
import type { Bench } from '../Bench.ts';

const CHECKS = 10_000;

const projects = Array.from({ length: 100 }, (_, index) => `/p${index}:PROJECT`);
const paths = projects.flatMap((path) => [1, 2, 3, 4, 5].map((folder) => `${path}/f${folder}:FOLDER`));
const permissions = Array.from({ length: 2000 }, (_, index) => ({
  id: `${index}`,
  path: projects[index % projects.length]!,
  policy: ['project:read', 'task:read', `task:right${index}`] as PolicyType[],
}));

const bus = new EventBus('bench');
const collection = new PermissionCollectionClass(bus);
collection.install();
for (const permission of permissions) bus.trig(PermissionEvents.onUpdated, permission);
const acl = new AclClass(collection);

export const checks: Bench = {
  name: `rights: ${CHECKS} checks over ${paths.length} paths, ${permissions.length} permissions`,
  limit: 100,
  run() {
    // A change forgets what the run before has worked out.
    bus.trig(PermissionEvents.onUpdated, permissions[0]);
    for (let check = 0; check < CHECKS; check++) acl.hasAccessByPath('task.create', paths[check % paths.length]!);
  },
  baseline: {
    name: 'looking through all permissions each time',
    run() {
      for (let check = 0; check < CHECKS; check++) {
        const path = paths[check % paths.length]!;
        permissions.some((one) => path.startsWith(one.path) && one.policy.includes('task:create'));
      }
    },
  },
};
