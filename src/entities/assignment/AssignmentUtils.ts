import { Broadcast } from '~/kernel/base/Broadcast';
import { CommonLogger } from '~/kernel/base/CommonLogger';
import type { EventBus } from '~/kernel/base/EventBus';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import type { ReadOptions } from '~/data/core/ReadOptions';
import { type AssignmentChanges, AssignmentEvents } from '~/vocabulary/events/entities/AssignmentEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { PurgeCacheEvents } from '~/vocabulary/events/PurgeCacheEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { isItemChanges } from '~/vocabulary/payloads';
import type { User } from '../user/User';
import { UserUtils } from '../user/UserUtils';
import { Assignment } from './Assignment';

type ProjectPlace = Parameters<typeof PathUtils.getEntityPath>[0];

const distinct = <T>(values: readonly (T | undefined)[]) => [...new Set(values)].filter((value) => value !== undefined);

/** All assignments, and what screens ask about the members of a project. Call `initAssignments` first. */
export class AssignmentUtilsClass {
  private assignments: Assignment[] = [];
  private isInitialized = false;
  private loading: Promise<void> | undefined;
  /** The updates received during a load, which may be newer than its response. Undefined when no load is running. */
  private updatesDuringLoad: AssignmentChanges[] | undefined;

  constructor(
    private readonly bus: EventBus = Broadcast,
    private readonly readAll: () => Promise<Assignment[]> = () =>
      DomainContextProvider.queryByType(ObjectType.ASSIGNMENT).getAll(),
    private readonly user: Pick<typeof CurrentUser, 'getUserId'> = CurrentUser,
  ) {}

  install(): void {
    this.bus
      .on(AssignmentEvents.onUpdated, (update) => {
        if (!isItemChanges(update)) return;
        this.onAssignmentUpdated(update);
        if (this.isAssignmentEventForMe(update.removedUserIds)) this.bus.trig(AssignmentEvents.onDeletedForMe, update);
        if (this.isAssignmentEventForMe(update.addedUserIds)) this.bus.trig(AssignmentEvents.onUpdatedForMe, update);
      })
      .on([PurgeCacheEvents.onBeforePurge, PurgeCacheEvents.pleaseDropCollection, CalverinEvents.onLogout], () =>
        this.clearAssignment(),
      );
  }

  createAssignmentId(roleId: string, path: string): string {
    return roleId + path;
  }

  /** False until a load has succeeded. Until then the methods below return incomplete results. */
  isLoaded(): boolean {
    return this.isInitialized;
  }

  /** Loads once; a failure is logged, and the next call tries again. */
  async initAssignments(): Promise<void> {
    if (this.isInitialized) return CommonLogger.info('assignments already initialized');
    await (this.loading ??= this.load());
  }

  onAssignmentUpdated(update: AssignmentChanges): void {
    const { id, userIds } = update;
    if (!this.isInitialized) {
      this.updatesDuringLoad?.push(update);
      return;
    }
    const known = this.assignments.find((assignment) => assignment.id === id);
    if (known) known.userIds = userIds ?? [];
    else this.assignments.push(EntityMapper.toDomainEntity(Assignment, update));
  }

  clearAssignment(): void {
    this.assignments = [];
    this.isInitialized = false;
    this.loading = this.updatesDuringLoad = undefined;
  }

  isAssignmentEventForMe(userIds?: readonly string[] | null): boolean {
    const id = this.user.getUserId();
    return Boolean(id && userIds?.includes(id));
  }

  /** The assignments on the project and on its ancestors. */
  async getProjectAssignments(projectId: string): Promise<Assignment[]> {
    const project = await this.getProject(projectId);
    return project ? this.getAssignmentByProjectPath(project) : [];
  }

  getAssignmentByProjectPath(project: ProjectPlace): Assignment[] {
    const projectPath = PathUtils.getEntityPath(project);
    return this.assignments.filter(({ path }) => path && PathUtils.isContainPath(projectPath, path));
  }

  async getAllAssignedUserIds(projectId: string, roleId?: string): Promise<string[]> {
    const assignments = await this.getProjectAssignments(projectId);
    const ofRole = assignments.filter((assignment) => !roleId || assignment.roleId === roleId);
    return distinct(ofRole.flatMap(({ userIds }) => userIds ?? []));
  }

  /** Includes the users who are assigned only to a project below this one. */
  async getAllUserIdsOfBranch(projectId: string): Promise<string[]> {
    const path = PathUtils.getEntityPath(await this.getProject(projectId));
    const ofBranch = this.assignments.filter(
      (assignment) =>
        assignment.path && (path.startsWith(assignment.path) || PathUtils.isContainPath(assignment.path, path)),
    );
    return distinct(ofBranch.flatMap(({ userIds }) => userIds ?? []));
  }

  async getAllAssignedUsers(projectId: string, roleId?: string, options?: ReadOptions): Promise<User[]> {
    return UserUtils.getUsersByIds(await this.getAllAssignedUserIds(projectId, roleId), options);
  }

  async getAssignedOrganizationIds(projectId: string): Promise<string[]> {
    const users = await this.getAllAssignedUsers(projectId);
    return distinct(users.map(({ organizationId }) => organizationId));
  }

  async getUserRoleIds(projectId: string, userId: string): Promise<string[]> {
    const assignments = await this.getProjectAssignments(projectId);
    return distinct(assignments.filter(({ userIds }) => userIds?.includes(userId)).map(({ roleId }) => roleId));
  }

  /** The users with the role on exactly this project, not on its ancestors. */
  async getProjectRoleUserIds(projectId: string, roleId: string): Promise<string[]> {
    const project = await this.getProject(projectId);
    return project ? this.getRoleUsersIdsByPath(project, roleId) : [];
  }

  getRoleUsersIdsByPath(project: ProjectPlace, roleId: string): string[] {
    const path = PathUtils.getEntityPath(project);
    const ofRole = this.assignments.filter((assignment) => assignment.path === path && assignment.roleId === roleId);
    return ofRole.flatMap(({ userIds }) => userIds ?? []);
  }

  private getProject(id: string) {
    return DomainContextProvider.queryByType(ObjectType.PROJECT).getById(id);
  }

  private async load(): Promise<void> {
    const updates: AssignmentChanges[] = [];
    this.updatesDuringLoad = updates;
    // After a logout the answer belongs to the former user.
    const isCurrent = () => this.updatesDuringLoad === updates;
    try {
      const assignments = await this.readAll();
      if (!isCurrent()) return;
      this.assignments = assignments;
      this.isInitialized = true;
      for (const update of updates) this.onAssignmentUpdated(update);
    } catch (error) {
      CommonLogger.error('assignments could not be read', error);
    }
    if (isCurrent()) this.loading = this.updatesDuringLoad = undefined;
  }
}

export const AssignmentUtils = new AssignmentUtilsClass();
