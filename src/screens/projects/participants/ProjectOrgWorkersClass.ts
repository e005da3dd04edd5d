import { followEvents } from '~/kernel/base/followEvents';
import type { Release } from '~/kernel/base/Release';
import { openWindow } from '~/kernel/device/openWindow';
import { notify } from '~/kernel/ports/notify';
import { tryAction } from '~/server/rest/tryAction';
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
import { ProjectRule } from '~/screens/analytics/ProjectRule';
import { AssignmentEvents } from '~/vocabulary/events/AssignmentEvents';
import { OrganizationEvents } from '~/vocabulary/events/OrganizationEvents';
import { ProjectEntriesEvents } from '~/vocabulary/events/ProjectEntriesEvents';
import { RIGHTS_EVENTS } from '~/vocabulary/events/RIGHTS_EVENTS';
import { RoleEvents } from '~/vocabulary/events/RoleEvents';
import { UserEntriesEvents } from '~/vocabulary/events/UserEntriesEvents';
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

const keyOf = (group: { id: string }, { id }: { id: string }) => `${group.id}/${id}`;
const isSameRow = (a: ParticipantRow, b: ParticipantRow) =>
  (Object.keys(a) as (keyof ParticipantRow)[]).every((field) => a[field] === b[field]);

/** The roles of a project, each with its users. They are grouped by organisation if the app serves only one customer. */
export class ProjectOrgWorkersClass extends ProjectListTabClass<
  RoleGroup,
  GroupRow,
  ListTabParams<RoleGroup, GroupRow>,
  { loading: boolean }
> {
  /** The organisations that the user has folded, and the rows that are being removed: see `keyOf`. */
  private readonly folded = new Set<string>();
  private readonly leaving = new Set<string>();
  private shownProjectId?: string | null;

  override defineParams(params: ListTabParams<RoleGroup, GroupRow>): ListTabParams<RoleGroup, GroupRow> {
    return {
      types: {},
      removeItem: true,
      controlPanel: false,
      listMax: Infinity,
      ...params,
      onLoaded: (project, groups) => {
        this.shownProjectId = this.getLoadId();
        this.updateScopeItems(groups);
        params.onLoaded?.(project, groups);
      },
    };
  }

  override defineScope(): void {
    this.scope = { loading: true };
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

  override updateScopeItems(groups: RoleGroup[]): void {
    super.updateScopeItems(groups);
    const buttons = this.content?.find('.add-new-ic, .do-assign-user, .edit-list');
    buttons?.attr('aria-disabled', this.canRemoveAndRestore() ? null : 'true');
    // The style sheet estimates the height of a role from it while the role is out of view.
    for (const list of this.content?.find('.users') ?? []) {
      list.style.setProperty('--rows', String(list.childElementCount));
    }
  }

  /** Each role has a text of its own. */
  override updateEmptyTitle(): void {}

  override createScopeItem({ id, type, name, users }: RoleGroup): GroupRow {
    return { id, type, name, users: users.map((user) => this.toRow(id, user)), itemLen: users.length };
  }

  override isItemsEqual(): boolean {
    return false;
  }

  override updateScopeItem(row: GroupRow, { id, type, name, users }: RoleGroup): void {
    Object.assign(row, { id, type, name, itemLen: users.length });
    joinItems(users, row.users, {
      createItem: (user) => this.toRow(id, user),
      isItemsEqual: (user, shown) => isSameRow(this.toRow(id, user), shown),
      updateItem: (shown, user) => void Object.assign(shown, this.toRow(id, user)),
    });
  }

  override canRemoveAndRestore(): boolean {
    return Acl.hasAccessByEntity(PolicyType.group_users_update);
  }

  override cleanRemoved(): void {}

  override onContentClick(element: Elements): void {
    const group = this.getList().getScopeItem(element.closest('.group-node').attr('data-id'));
    const id = element.closest('.def-item').attr('data-id');
    const row = group?.users.find((each) => each.id === id);
    if (!group) return;
    if (element.hasClass('add-new-ic')) this.whenAllowed(() => this.addUsers(group));
    else if (row) this.onParticipantTap(group, row, element);
  }

  protected override subscribe(): Release[] {
    return [followEvents(CHANGES, () => this.reloadList(undefined, false))];
  }

  protected override async readItems(_types: object, project: TreeItem | undefined): Promise<RoleGroup[]> {
    return project ? readRoleGroups(project, (...ids) => !this.folded.has(ids.join('/'))) : [];
  }

  protected override forgetUser(): void {
    super.forgetUser();
    this.folded.clear();
    this.leaving.clear();
  }

  private toRow(roleId: string, user: ParticipantRow): ParticipantRow {
    const isLeaving = this.leaving.has(keyOf({ id: roleId }, user));
    return { ...user, isRemoved: isLeaving ? CONST_RMTYPES.CONST_RMTYPE_PROCESS : CONST_RMTYPES.CONST_RMTYPE_NOREMOVE };
  }

  /** Rows stay while their project is reloaded, but must not show under the name of another. */
  private dropOtherProject(projectId?: string | null): void {
    if (projectId === this.shownProjectId) return;
    this.shownProjectId = undefined;
    this.scope.loading = true;
    this.updateScopeItems([]);
  }

  private whenAllowed(act: () => void): void {
    if (this.canRemoveAndRestore()) act();
    else notify('error', 'project.access.no-assign');
  }

  private onParticipantTap(group: GroupRow, row: ParticipantRow, element: Elements): void {
    if (element.hasClass('btn-delete')) this.askToRemove(group, row);
    else if (element.hasClass('do-phone')) {
      if (!row.isDeleted) openWindow(row.phoneLink, '_self');
    } else if (element.hasClass('do-show-info')) void PageInstanceStorage.requirePage('org-info').showOrgInfo(row.id);
    else if (element.hasClass('do-expand-collapse')) this.fold(group, row);
    else if (element.hasClass('do-assign-user'))
      this.whenAllowed(() => !row.isDeleted && this.showOrganizationUsers(group, row.id));
  }

  private fold(group: GroupRow, organization: ParticipantRow): void {
    const expanded = !organization.expanded;
    this.folded[expanded ? 'delete' : 'add'](keyOf(group, organization));
    for (const row of group.users) if (row.orgId === organization.id) row.expanded = expanded;
  }

  private addUsers(group: GroupRow): void {
    if (Calverin.isCorporate()) this.chooseOrganization(group);
    else void tryAction(() => this.openUserSearch(group));
  }

  private chooseOrganization(group: GroupRow): void {
    const popup = PageInstanceStorage.requirePage('orgs-popup');
    popup.showOrganization((organizationId) => this.showOrganizationUsers(group, organizationId));
  }

  private showOrganizationUsers(group: GroupRow, orgId: string): void {
    const pId = ApplicationState.getCurrentProjectId();
    if (!pId) return;
    const userIds = group.users.filter(({ isUser }) => isUser).map(({ id }) => id);
    const popup = PageInstanceStorage.requirePage('org-users-popup');
    popup.showOrgUsers({ orgId, pId, roleId: group.id, userIds, onBackClick: () => this.chooseOrganization(group) });
  }

  private async openUserSearch({ id, name, users }: GroupRow): Promise<void> {
    const projId = ApplicationState.getCurrentProjectId();
    if (!projId) return;
    const page = PageInstanceStorage.requirePage('select-users');
    const userIds = users.map((user) => user.id);
    await page.setOptions({ id, projId, title: name, users: userIds });
    if (!this.shown) return;
    PageCatcher.switchPageBack('select-users', (hasReturned) => {
      if (hasReturned && page.hasAdded()) ProjectRule.logIcAdd();
    });
  }

  private askToRemove(group: GroupRow, row: ParticipantRow): void {
    const isHeldAbove = row.isUser ? row.isReadonly : row.isTopAssign;
    const projectId = ApplicationState.getCurrentProjectId();
    if (isHeldAbove || !projectId || this.leaving.has(keyOf(group, row))) return;
    // Copies: a reload may reuse the rows for others while the question is open.
    const [{ id: roleId }, { id, isUser }] = [{ ...group }, { ...row }];
    const userIds = isUser
      ? [id]
      : group.users.filter((user) => user.isUser && user.orgId === id).map((user) => user.id);
    const remove = () => this.removeFromRole(projectId, roleId, id, userIds);
    this.whenAllowed(() => TabItemConfirm.executeOnConfirm(isUser ? 'user' : 'org', () => void remove()));
  }

  /** The row stays until the server's event has reloaded the list. */
  private async removeFromRole(projectId: string, roleId: string, id: string, userIds: string[]): Promise<void> {
    const key = keyOf({ id: roleId }, { id });
    this.leaving.add(key);
    this.updateScopeItems(this.getItems());
    const isDone = await tryAction(() => RoleMembers.remove(projectId, roleId, userIds));
    this.leaving.delete(key);
    if (!isDone) this.updateScopeItems(this.getItems());
  }
}
