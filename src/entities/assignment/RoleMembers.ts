import { Broadcast } from '~/kernel/base/Broadcast';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { AssignmentEvents } from '~/vocabulary/events/entities/AssignmentEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { isItemChanges } from '~/vocabulary/payloads';
import { AssignmentUtils, type AssignmentUtilsClass } from './AssignmentUtils';

type Project = Parameters<AssignmentUtilsClass['getRoleUsersIdsByPath']>[0];
type Assignments = Pick<
  AssignmentUtilsClass,
  'initAssignments' | 'isLoaded' | 'createAssignmentId' | 'getRoleUsersIdsByPath'
>;

/** User id → whether the user holds the role. */
type Changes = ReadonlyMap<string, boolean>;

interface Change {
  isMember: boolean;
  sentAt: number;
}
/** The changes whose event has not come yet, by assignment and user. */
type Unconfirmed = Map<string, Map<string, Change>>;

/** A change whose event has been lost must not undo what a colleague has done since. */
const EVENT_WITHIN_MS = 10_000;

const real = {
  bus: Broadcast,
  assignments: AssignmentUtils as Assignments,
  readProject: (id: string): Promise<Project | undefined> =>
    DomainContextProvider.queryByType(ObjectType.PROJECT).getById(id),
  readLatest: async (assignmentId: string): Promise<readonly string[] | undefined> =>
    (await DomainContextProvider.queryByType(ObjectType.ASSIGNMENT).getLatest(assignmentId))?.userIds,
  send: (projectId: string, roleId: string, userIds: readonly string[]): Promise<unknown> =>
    DomainContextProvider.controllerByType(ObjectType.PERMISSION).updateRoleUsers(projectId, roleId, userIds),
};

/**
 * Gives a role on a project to users, and takes it from them. The server stores complete lists of members, so an
 * incomplete list would take the role from everybody it lacks. Therefore each change begins with the server's present
 * list: a device that has slept does not know yet whom colleagues have added. Changes are sent one after another, and
 * each list contains the changes before it, even if their events have not come yet.
 */
export class RoleMembersClass {
  private last: Promise<unknown> = Promise.resolve();
  /** Replaced at logout. */
  private unconfirmed: Unconfirmed = new Map();

  constructor(private readonly parts: typeof real = real) {}

  install(): void {
    this.parts.bus
      .on(AssignmentEvents.onUpdated, (update) => {
        if (!isItemChanges(update)) return;
        const changes = this.unconfirmed.get(update.id);
        for (const [userId, { isMember }] of changes ?? []) {
          if (isMember === Boolean(update.userIds?.includes(userId))) changes!.delete(userId);
        }
      })
      .on(CalverinEvents.onLogout, () => (this.unconfirmed = new Map()));
  }

  /** Rejects if the members could not be read or stored. Sends nothing if all these users hold the role already. */
  add(projectId: string, roleId: string, userIds: readonly string[]): Promise<void> {
    return this.change(projectId, roleId, new Map(userIds.map((userId) => [userId, true])));
  }

  remove(projectId: string, roleId: string, userIds: readonly string[]): Promise<void> {
    return this.change(projectId, roleId, new Map(userIds.map((userId) => [userId, false])));
  }

  private change(projectId: string, roleId: string, changes: Changes): Promise<void> {
    const session = this.unconfirmed;
    const result = this.last.then(() => this.write(session, projectId, roleId, changes));
    this.last = result.catch(() => {});
    return result;
  }

  private async write(session: Unconfirmed, projectId: string, roleId: string, changes: Changes): Promise<void> {
    const { assignments, readProject, readLatest, send } = this.parts;
    // After a logout, the next user must not send what the former one has left.
    const hasEnded = () => session !== this.unconfirmed;
    if (hasEnded()) return;
    await assignments.initAssignments();
    if (hasEnded()) return;
    if (!assignments.isLoaded()) throw new Error('system.checkServConn');
    const project = await readProject(projectId);
    if (hasEnded()) return;
    if (!project) throw new Error('project.deleted.project');

    const id = assignments.createAssignmentId(roleId, PathUtils.getEntityPath(project));
    // The server may have no record of a role that nobody holds.
    const latest = await readLatest(id);
    if (hasEnded()) return;
    const unconfirmed = session.get(id) ?? new Map<string, Change>();
    session.set(id, unconfirmed);

    const members = new Set(latest ?? assignments.getRoleUsersIdsByPath(project, roleId));
    for (const [userId, { isMember, sentAt }] of unconfirmed) {
      if (Date.now() > sentAt + EVENT_WITHIN_MS) unconfirmed.delete(userId);
      else members[isMember ? 'add' : 'delete'](userId);
    }
    if ([...changes].every(([userId, isMember]) => members.has(userId) === isMember)) return;
    for (const [userId, isMember] of changes) {
      members[isMember ? 'add' : 'delete'](userId);
      // Noted before the request, because its event may come before its answer.
      unconfirmed.set(userId, { isMember, sentAt: Date.now() });
    }
    try {
      await send(projectId, roleId, [...members]);
    } catch (failure) {
      for (const userId of changes.keys()) unconfirmed.delete(userId);
      throw failure;
    }
  }
}

export const RoleMembers = new RoleMembersClass();
