import { PathUtils } from '~/kernel/values/PathUtils';
import { AssignmentEvents } from '~/vocabulary/events/AssignmentEvents';
import { AssignmentItem, type OlderAssignment } from '../records/AssignmentItem';
import { AbstractCollection } from './AbstractCollection';

/** Who has which role where in the project tree. */
export class AssignmentsCollectionClass extends AbstractCollection<OlderAssignment> {
  constructor() {
    super({
      name: 'assignments',
      load: 'assignments',
      priority: 19,
      createStructure: (record) => AssignmentItem.createNewItem(record),
      onUpdated: AssignmentEvents.onUpdated,
      onDeleted: AssignmentEvents.onDeleted,
    });
  }

  /** Those that hold at this path: its own, and those above it. */
  getAssignmentByPath(path: string): OlderAssignment[] {
    return [...this.items].filter((assignment) => PathUtils.isContainPath(path, assignment.path));
  }

  /** Of this very path; somebody with two roles is named twice. */
  getUsersByPath(path: string, accepts: (assignment: OlderAssignment) => boolean = () => true): string[] {
    return [...this.items].flatMap((each) => (each.path === path && accepts(each) ? each.userIds : []));
  }

  getRoleUsersByPath(path: string, roleId: string): string[] {
    return this.getUsersByPath(path, (assignment) => assignment.roleId === roleId);
  }
}

export const AssignmentsCollection = new AssignmentsCollectionClass();
