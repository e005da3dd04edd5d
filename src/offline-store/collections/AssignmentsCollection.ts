import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { AssignmentEvents } from '~/vocabulary/events/entities/AssignmentEvents';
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

  /** The assignments that apply at this path: its own and those of its ancestors. */
  getAssignmentByPath(path: string): OlderAssignment[] {
    return [...this.items].filter((assignment) => PathUtils.isContainPath(path, assignment.path));
  }

  /** Ignores inherited assignments. A user with two roles is listed twice. */
  getUsersByPath(path: string, accepts: (assignment: OlderAssignment) => boolean = () => true): string[] {
    return [...this.items].flatMap((each) => (each.path === path && accepts(each) ? each.userIds : []));
  }

  getRoleUsersByPath(path: string, roleId: string): string[] {
    return this.getUsersByPath(path, (assignment) => assignment.roleId === roleId);
  }
}

export const AssignmentsCollection = new AssignmentsCollectionClass();
