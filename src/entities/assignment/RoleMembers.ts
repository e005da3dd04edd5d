import { Broadcast } from '~/kernel/base/Broadcast';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { isRefusal } from '~/server/rest/failures/isRefusal';
import { showFailure } from '~/server/rest/failures/showFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { type AssignmentChanges, AssignmentEvents } from '~/vocabulary/events/entities/AssignmentEvents';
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
type Changes = Map<string, boolean>;

interface Change {
  isMember: boolean;
  sentAt: number;
}
/** The changes whose event has not come yet, by assignment and user. */
type Unconfirmed = Map<string, Map<string, Change>>;

interface SentList {
  assignmentId: string;
  projectId: string;
  roleId: string;
  /** The members, in an order that does not depend on the server. */
  list: string;
  changes: Changes;
  /** The changes of this list, and the earlier ones whose events had not come yet. */
  meant: Changes;
  sentAt: number;
}

/** A change whose event has been lost must not undo what a colleague has done since. */
const EVENT_WITHIN_MS = 10_000;

const toList = (userIds: Iterable<string>) => [...new Set(userIds)].sort().join();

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
 * Gives a role on a project to users, and takes it from them. The server stores complete lists of members, so an incomplete
 * list would take the role from everybody it lacks. Therefore each change begins with the server's present list: a device
 * that has slept does not know yet whom colleagues have added. Changes are sent one after another, and each list contains the
 * changes before it, even if their events have not come yet.
 *
 * A colleague may still change the list between our read and our write. The event of our write shows whom that has cost the role, or
 * given it back, and a further change undoes it.
 */
export class RoleMembersClass {
  private last: Promise<unknown> = Promise.resolve();
  /** Replaced at logout. */
  private unconfirmed: Unconfirmed = new Map();
  private sent: SentList[] = [];
  /** What the next write has to undo, by assignment. */
  private unmeant = new Map<string, Changes>();
  /** The events since the read that is under way. */
  private heard: AssignmentChanges[] | undefined;

  constructor(private readonly parts: typeof real = real) {}

  install(): void {
    this.parts.bus
      .on(AssignmentEvents.onUpdated, (update) => {
        if (!isItemChanges(update)) return;
        this.heard?.push(update);
        const changes = this.unconfirmed.get(update.id);
        for (const [userId, { isMember }] of changes ?? []) {
          if (isMember === Boolean(update.userIds?.includes(userId))) changes!.delete(userId);
        }
        this.undoUnmeant(update);
      })
      .on(CalverinEvents.onLogout, () => {
        this.unconfirmed = new Map();
        this.sent = [];
        this.unmeant = new Map();
      });
  }

  /** Rejects if the members could not be read or stored. Sends nothing if all these users hold the role already. */
  add(projectId: string, roleId: string, userIds: readonly string[]): Promise<void> {
    return this.change(projectId, roleId, new Map(userIds.map((userId) => [userId, true])));
  }

  remove(projectId: string, roleId: string, userIds: readonly string[]): Promise<void> {
    return this.change(projectId, roleId, new Map(userIds.map((userId) => [userId, false])));
  }

  /**
   * Compares whole lists: a server that changes them by itself would otherwise be answered again and again. A colleague's change may lead to
   * a list that we have sent too, but does not do what ours did.
   */
  private undoUnmeant({ id, userIds, addedUserIds = [], removedUserIds = [] }: AssignmentChanges): void {
    this.sent = this.sent.filter(({ sentAt }) => Date.now() <= sentAt + EVENT_WITHIN_MS);
    const list = toList(userIds ?? []);
    const isDone = ([userId, isMember]: [string, boolean]) =>
      (isMember ? addedUserIds : removedUserIds).includes(userId);
    const own = this.sent.find(
      (each) => each.assignmentId === id && each.list === list && [...each.changes].some(isDone),
    );
    if (!own) return;
    this.sent = this.sent.filter((each) => each !== own);
    const unmeant = new Map([
      ...removedUserIds.filter((userId) => own.meant.get(userId) !== false).map((userId) => [userId, true] as const),
      ...addedUserIds.filter((userId) => own.meant.get(userId) !== true).map((userId) => [userId, false] as const),
    ]);
    if (!unmeant.size) return;
    this.unmeant.set(id, new Map([...(this.unmeant.get(id) ?? []), ...unmeant]));
    this.change(own.projectId, own.roleId, new Map()).catch(showFailure);
  }

  private change(projectId: string, roleId: string, changes: Changes): Promise<void> {
    const session = this.unconfirmed;
    const result = this.last.then(() => this.write(session, projectId, roleId, changes));
    this.last = result.catch(() => {});
    return result;
  }

  private async write(session: Unconfirmed, projectId: string, roleId: string, wanted: Changes): Promise<void> {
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
    const heard: AssignmentChanges[] = (this.heard = []);
    // The server may have no record of a role that nobody holds.
    const latest = await readLatest(id).finally(() => (this.heard = undefined));
    if (hasEnded()) return;
    const unconfirmed = session.get(id) ?? new Map<string, Change>();
    session.set(id, unconfirmed);

    const members = new Set(latest ?? assignments.getRoleUsersIdsByPath(project, roleId));
    for (const { id: changedId, addedUserIds = [], removedUserIds = [] } of heard) {
      if (changedId !== id) continue;
      for (const userId of addedUserIds) members.add(userId);
      for (const userId of removedUserIds) members.delete(userId);
    }
    for (const [userId, { isMember, sentAt }] of unconfirmed) {
      if (Date.now() > sentAt + EVENT_WITHIN_MS) unconfirmed.delete(userId);
      else members[isMember ? 'add' : 'delete'](userId);
    }
    const owed = this.unmeant.get(id) ?? [];
    this.unmeant.delete(id);
    const changes = new Map([...owed, ...wanted]);
    if ([...changes].every(([userId, isMember]) => members.has(userId) === isMember)) return;
    for (const [userId, isMember] of changes) {
      members[isMember ? 'add' : 'delete'](userId);
      // Noted before the request, because its event may come before its answer.
      unconfirmed.set(userId, { isMember, sentAt: Date.now() });
    }
    const meant = new Map([...unconfirmed].map(([userId, { isMember }]) => [userId, isMember]));
    const own = { assignmentId: id, projectId, roleId, list: toList(members), changes, meant, sentAt: Date.now() };
    this.sent.push(own);
    try {
      await send(projectId, roleId, [...members]);
    } catch (failure) {
      if (isRefusal(failure)) this.sent = this.sent.filter((each) => each !== own);
      for (const userId of changes.keys()) unconfirmed.delete(userId);
      throw failure;
    }
  }
}

export const RoleMembers = new RoleMembersClass();
