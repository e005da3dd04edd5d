import { followEvents } from '~/kernel/base/followEvents';
import type { Release } from '~/kernel/base/Release';
import { openWindow } from '~/kernel/device/outside/openWindow';
import { notify } from '~/kernel/ports/notify';
import { tryAction } from '~/server/rest/failures/tryAction';
import { Acl } from '~/access/Acl';
import { ApplicationState } from '~/access/ApplicationState';
import { RoleMembers } from '~/entities/assignment/RoleMembers';
import { Calverin } from '~/page-framework/app/Calverin';
import type { Elements } from '~/page-framework/dom/dom';
import { joinItems } from '~/page-framework/lists/joinItems';
import { PageCatcher } from '~/page-framework/pages/PageCatcher';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import { CONST_RMTYPES } from '~/page-framework/project/CONST_RMTYPES';
import type { ListTabParams, TabRow } from '~/page-framework/project/ListTabParams';
import { ProjectListTabClass } from '~/page-framework/project/ProjectListTabClass';
import type { TreeItem } from '~/page-framework/project/TreeItem';
import { TabItemConfirm } from '~/page-framework/widgets/TabItemConfirm';
import { ProjectRule } from '~/screens/usage-tracking/ProjectRule';
import { AssignmentEvents } from '~/vocabulary/events/entities/AssignmentEvents';
import { OrganizationEvents } from '~/vocabulary/events/entities/OrganizationEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { RIGHTS_EVENTS } from '~/vocabulary/events/RIGHTS_EVENTS';
import { RoleEvents } from '~/vocabulary/events/entities/RoleEvents';
import { UserEntriesEvents } from '~/vocabulary/events/entities/UserEntriesEvents';
import { PolicyType } from '~/vocabulary/PolicyType';
import type { ParticipantRow } from './makeRoleRows';
import { readRoleGroups, type RoleGroup } from './readRoleGroups';

interface GroupRow extends TabRow {
  name: string;
  users: ParticipantRow[];
  /** The number of users and organisations; 0 shows a text in their place. */
  itemLen: number;
}

const CHANGES = [
  ProjectEntriesEvents.onProjectUpdated,
  UserEntriesEvents.onUserUpdated,
  UserEntriesEvents.onUserDeleted,
  OrganizationEvents.onUpdated,
  AssignmentEvents.onUpdated,
  RoleEvents.onCreated,
  RoleEvents.onUpdated,
  RoleEvents.onDeleted,
  ...RIGHTS_EVENTS,
];

const keyOf = (roleId: string, id: string) => `${roleId}/${id}`;
const isSameRow = (a: ParticipantRow, b: ParticipantRow) =>
  (Object.keys(a) as (keyof ParticipantRow)[]).every((field) => a[field] === b[field]);

/**
 * The roles of a project, each with its users. They are grouped by organisation if the app serves only one customer.
 */
export class ProjectOrgWorkersClass extends ProjectListTabClass<
  RoleGroup,
  GroupRow,
  ListTabParams<RoleGroup, GroupRow>,
  { loading: boolean; items: GroupRow[] }
> {
  /** The organisations that the user has folded, and the rows that are being removed: see `keyOf`. */
  private readonly folded = new Set<string>();
  private readonly leaving = new Set<string>();
  private groups: readonly RoleGroup[] = [];
  private shownProjectId?: string | null;
  /** What the buttons of a row do, by their classes. */
  private readonly actions: Readonly<Record<string, (group: GroupRow, row: ParticipantRow) => unknown>> = {
    'btn-delete': (group, row) => this.askToRemove(group, row),
    'do-phone': (_, row) => !row.isDeleted && openWindow(row.phoneLink, '_self'),
    'do-show-info': (_, { id }) => PageInstanceStorage.requirePage('org-info').showOrgInfo(id),
    'do-expand-collapse': (group, row) => this.fold(group, row),
    'do-assign-user': (group, row) =>
      this.whenAllowed(() => !row.isDeleted && this.showOrganizationUsers(group.id, row.id)),
  };

  override defineParams(params: ListTabParams<RoleGroup, GroupRow>): ListTabParams<RoleGroup, GroupRow> {
    return {
      types: {},
      removeItem: true,
      controlPanel: false,
      ...params,
      onLoaded: (project, groups) => {
        this.shownProjectId = this.getLoadId();
        this.updateScopeItems(groups);
        params.onLoaded?.(project, groups);
      },
    };
  }

  override defineScope(): void {
    this.scope = { loading: true, items: [] };
  }

  override onRouteChanged(): void {
    super.onRouteChanged();
    this.dropOtherProject(this.getProjectToLoadId());
  }

  override onLoadStart(): void {
    this.dropOtherProject(this.getLoadId());
    this.scope.loading = true;
  }

  override onLoadEnd(): void {
    this.scope.loading = false;
  }

  /** Each role keeps its element, which may be in delete mode. The base's list would reuse it for another role. */
  override updateScopeItems(groups: readonly RoleGroup[]): void {
    this.groups = groups;
    this.joinPriorityItems(this.scope.items, groups);
    // When the last person has been deleted, the buttons to add somebody come back.
    const empty = this.content?.find('.group-node:has(> .tq-show-block)');
    if (empty?.length) this.leaveDeleteMode(empty);
    const buttons = this.content?.find('.add-new-ic, .do-assign-user, .edit-list');
    buttons?.attr('aria-disabled', this.canRemoveAndRestore() ? null : 'true');
    // The style sheet estimates the height of a role from it while the role is out of view.
    for (const list of this.content?.find('.users') ?? []) {
      list.style.setProperty('--rows', String(list.childElementCount));
    }
  }

  override createScopeItem({ id, type, name, users }: RoleGroup): GroupRow {
    return { id, type, name, users: users.map((user) => this.toRow(id, user)), itemLen: users.length };
  }

  override isItemsEqual(): boolean {
    return false;
  }

  override updateScopeItem(row: GroupRow, group: RoleGroup): void {
    const { users, ...fields } = this.createScopeItem(group);
    Object.assign(row, fields);
    joinItems(users, row.users, {
      createItem: (user) => user,
      isItemsEqual: isSameRow,
      updateItem: (shown, user) => void Object.assign(shown, user),
    });
  }

  override canRemoveAndRestore(): boolean {
    return Acl.hasAccessByEntity(PolicyType.group_users_update);
  }

  override cleanRemoved(): void {}

  override onContentClick(element: Elements): void {
    const group = this.findGroup(element.closest('.group-node').attr('data-id'));
    if (!group) return;
    if (element.hasClass('add-new-ic')) return this.whenAllowed(() => this.addUsers(group));
    const id = element.closest('.def-item').attr('data-id');
    const row = group.users.find((each) => each.id === id);
    const action = Object.entries(this.actions).find(([className]) => element.hasClass(className))?.[1];
    if (row) action?.(group, row);
  }

  protected override subscribe(): Release[] {
    return [followEvents(CHANGES, () => this.reloadList(undefined, false))];
  }

  protected override async readItems(_types: object, project: TreeItem | undefined): Promise<RoleGroup[]> {
    return project ? readRoleGroups(project, (...ids) => !this.folded.has(keyOf(...ids))) : [];
  }

  protected override forgetUser(): void {
    super.forgetUser();
    this.folded.clear();
    this.leaving.clear();
  }

  private findGroup(roleId?: string): GroupRow | undefined {
    return this.scope.items.find(({ id }) => id === roleId);
  }

  private toRow(roleId: string, user: ParticipantRow): ParticipantRow {
    const isLeaving = this.leaving.has(keyOf(roleId, user.id));
    return { ...user, isRemoved: isLeaving ? CONST_RMTYPES.CONST_RMTYPE_PROCESS : CONST_RMTYPES.CONST_RMTYPE_NOREMOVE };
  }

  /** Rows stay while their project is reloaded, but must not show under the name of another. */
  private dropOtherProject(projectId?: string | null): void {
    if (projectId === this.shownProjectId) return;
    this.shownProjectId = undefined;
    this.scope.loading = true;
    this.updateScopeItems([]);
  }

  private whenAllowed(act: () => unknown): void {
    if (this.canRemoveAndRestore()) act();
    else notify('error', 'project.access.no-assign');
  }

  private fold(group: GroupRow, organization: ParticipantRow): void {
    const expanded = !organization.expanded;
    this.folded[expanded ? 'delete' : 'add'](keyOf(group.id, organization.id));
    for (const row of group.users) if (row.orgId === organization.id) row.expanded = expanded;
  }

  private addUsers({ id }: GroupRow): void {
    if (Calverin.isCorporate()) this.chooseOrganization(id);
    else void tryAction(() => this.openUserSearch(id));
  }

  private chooseOrganization(roleId: string): void {
    const popup = PageInstanceStorage.requirePage('orgs-popup');
    popup.showOrganization((organizationId) => this.showOrganizationUsers(roleId, organizationId));
  }

  private showOrganizationUsers(roleId: string, orgId: string): void {
    const pId = ApplicationState.getCurrentProjectId();
    if (!pId) return;
    const userIds = this.getUserIds(roleId);
    const popup = PageInstanceStorage.requirePage('org-users-popup');
    popup.showOrgUsers({ orgId, pId, roleId, userIds, onBackClick: () => this.chooseOrganization(roleId) });
  }

  private getUserIds(roleId: string): string[] {
    const users = this.findGroup(roleId)?.users.filter(({ isUser }) => isUser);
    return users?.map(({ id }) => id) ?? [];
  }

  private async openUserSearch(roleId: string): Promise<void> {
    const projId = ApplicationState.getCurrentProjectId();
    if (!projId) return;
    const page = PageInstanceStorage.requirePage('select-users');
    const title = this.findGroup(roleId)?.name ?? '';
    await page.setOptions({ id: roleId, projId, title, users: this.getUserIds(roleId) });
    if (!this.shown) return;
    PageCatcher.switchPageBack('select-users', (hasReturned) => {
      if (hasReturned && page.hasAdded()) ProjectRule.logIcAdd();
    });
  }

  private askToRemove({ id: roleId, users }: GroupRow, { id, name, isUser, isTopAssign }: ParticipantRow): void {
    const projectId = ApplicationState.getCurrentProjectId();
    if (isTopAssign || !projectId || this.leaving.has(keyOf(roleId, id))) return;
    const people = users.filter((user) => user.isUser && (isUser ? user.id : user.orgId) === id);
    const userIds = people.map((user) => user.id);
    const remove = () => void this.removeFromRole(projectId, roleId, id, userIds);
    this.whenAllowed(() =>
      TabItemConfirm.executeOnConfirm({ type: isUser ? 'userOfRole' : 'orgOfRole', name }, remove),
    );
  }

  /** The row stays until the server's event has reloaded the list. */
  private async removeFromRole(projectId: string, roleId: string, id: string, userIds: string[]): Promise<void> {
    this.leaving.add(keyOf(roleId, id));
    this.updateScopeItems(this.groups);
    const isDone = await tryAction(() => RoleMembers.remove(projectId, roleId, userIds));
    this.leaving.delete(keyOf(roleId, id));
    if (!isDone) this.updateScopeItems(this.groups);
  }
}
