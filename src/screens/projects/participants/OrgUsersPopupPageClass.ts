import { isNamed } from '~/kernel/text/ObjectSearch';
import { showFailure } from '~/server/rest/failures/showFailure';
import { RoleMembers } from '~/entities/assignment/RoleMembers';
import { getShownName } from '~/entities/user/getShownName';
import type { User } from '~/entities/user/User';
import { UserCollection } from '~/entities/user/UserCollection';
import { UserUtils } from '~/entities/user/UserUtils';
import type { Elements } from '~/page-framework/dom/dom';
import { type FoundItem, SearchListBoxPageClass } from '~/page-framework/lists/search/SearchListBoxPageClass';
import { BasePopupPageClass } from '~/page-framework/pages/BasePopupPageClass';
import { ModalHeaderPaneClass } from '~/page-framework/widgets/ModalHeaderPaneClass';

export interface OrgUsersOptions {
  orgId: string;
  /** The id of the project. */
  pId: string;
  roleId: string;
  /** The ids of the users who hold the role already. */
  userIds: readonly string[];
  onBackClick: () => void;
}

interface UserRow extends FoundItem {
  thumbnail: string;
  checked: boolean;
}

const ID = 'org-users-popup';

/** Gives a role to people of one organisation, each by one tap. */
export class OrgUsersPopupPageClass extends BasePopupPageClass {
  private readonly header = new ModalHeaderPaneClass();
  private readonly box = new SearchListBoxPageClass<User>();
  private readonly rows = new Map<string, UserRow>();
  private readonly members = new Set<string>();
  private shownOptions?: OrgUsersOptions;

  constructor() {
    super({
      id: ID,
      key: ID,
      viewId: 'project/org-workers/organization-users-popup',
      parentPageId: ['project-ic'],
      weight: 74,
      overflow: true,
      closeByClick: true,
    });
    this.header.init({ onBackClick: () => this.goBack(), onCloseClick: () => this.closePopup() });
    this.header.setTitle('organization.assign.assignUsers');
    this.header.setBackEnabled(true);
    this.box.init({
      serviceMethod: (text) => this.findUsers(text),
      processItem: (row, user) => this.toRow(row, user),
      sortField: 'viewTitle',
      sortAsRevert: true,
      loadTitle: 'organization.loads.users',
      onItemClick: (id) => void this.assign(String(id)),
    });
  }

  showOrgUsers(options: OrgUsersOptions): void {
    this.shownOptions = options;
    this.members.clear();
    for (const id of options.userIds) this.members.add(id);
    this.showPopup();
  }

  override prepareDomContent(content: Elements): void {
    this.header.prepareContent(content.find('.modal-header'));
    content.find('.btn-close').attr('data-ui-test', 'usersPopapCloseBtn');
    this.box.prepareDomContent(content.find('.workers-pane'));
  }

  /** Without `showOrgUsers`, as after a reload, the role is not known. */
  override hasAccess(): boolean {
    return Boolean(this.shownOptions);
  }

  override onShow(): void {
    this.box.onShow();
  }

  override onHide(): void {
    this.shownOptions = undefined;
    this.rows.clear();
    this.box.onHide();
  }

  private goBack(): void {
    const options = this.shownOptions;
    this.closePopup();
    options?.onBackClick();
  }

  private async findUsers(text = ''): Promise<User[]> {
    const users = await UserCollection.readUnarchivedUsers();
    const orgId = this.shownOptions?.orgId;
    return users.filter((user) => user.organizationId === orgId && isNamed(getShownName(user), text));
  }

  private toRow(found: FoundItem, { id, name, email }: User): UserRow {
    const thumbnail = UserUtils.getDefaultAvatarPath(id);
    // Somebody may have two accounts, or a namesake: the e-mail address tells who gets the role.
    const texts = { viewTitle: name || email, viewDesc: name && email };
    const row = { ...found, ...texts, thumbnail, checked: this.members.has(id) };
    this.rows.set(id, row);
    return row;
  }

  private async assign(userId: string): Promise<void> {
    const options = this.shownOptions;
    if (!options || this.members.has(userId)) return;
    this.mark(options, userId, true);
    try {
      await RoleMembers.add(options.pId, options.roleId, [userId]);
    } catch (failure) {
      this.mark(options, userId, false);
      showFailure(failure);
    }
  }

  /** Does nothing if the popup has been closed, or opened for another role, since the tap. */
  private mark(options: OrgUsersOptions, userId: string, isMember: boolean): void {
    if (options !== this.shownOptions) return;
    this.members[isMember ? 'add' : 'delete'](userId);
    const row = this.rows.get(userId);
    if (row) row.checked = isMember;
  }
}
