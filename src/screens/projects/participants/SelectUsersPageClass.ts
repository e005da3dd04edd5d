import { Broadcast } from '~/kernel/base/Broadcast';
import type { Suspend } from '~/kernel/base/Suspend';
import { AppConfig } from '~/kernel/config/AppConfig';
import { UseConfig } from '~/kernel/config/UseConfig';
import { Validate } from '~/kernel/dom/Validate';
import { notify } from '~/kernel/ports/notify';
import { type EscapedHtml, escapeHtml } from '~/kernel/text/escapeHtml';
import { debounce } from '~/kernel/values/debounce';
import type { HttpResult } from '~/server/older/HttpResult';
import { isRequestFailure } from '~/server/rest/failures/isRequestFailure';
import { showFailure } from '~/server/rest/failures/showFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { RoleMembers } from '~/entities/assignment/RoleMembers';
import { findUsers } from '~/entities/user/findUsers';
import type { User } from '~/entities/user/User';
import { UserUtils } from '~/entities/user/UserUtils';
import type { Elements } from '~/page-framework/dom/dom';
import { onClick } from '~/page-framework/dom/onClick';
import { onTap } from '~/page-framework/dom/onTap';
import type { ScopeWatcher } from '~/page-framework/dom/ScopeWatcher';
import { watchScope } from '~/page-framework/dom/watchScope';
import { MenuHelperClass } from '~/page-framework/header/MenuHelperClass';
import { BasePageClass } from '~/page-framework/pages/BasePageClass';
import { Route } from '~/page-framework/router/Route';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { ObjectType } from '~/vocabulary/ObjectType';

export interface SelectUsersOptions {
  /** The id of the role. */
  id: string;
  projId: string;
  title: string;
  /** The ids of those who hold the role already. */
  users: readonly string[];
}

/** What the server tells of a user whom it has found or invited. */
type FoundUser = Partial<Pick<User, 'name' | 'email' | 'organization'>> & { id: string };

export interface SelectedUser {
  id: string;
  name: string;
  email: string;
  escapedName: EscapedHtml;
  organization: string;
  thumbnail: string;
  /** "loading" while the role is being given, "done" once the user holds it. */
  state: 'normal' | 'loading' | 'done';
}

const ID = 'select-users';
const SEARCH_AFTER_MS = 300;
const ALREADY_IN_ROLE = 156;
const INPUT_EVENTS = 'keyup paste cut change input';

const toSelected = ({ id, name = '', email = '', organization = '' }: FoundUser): SelectedUser => ({
  ...{ id, name, email, state: 'normal' },
  escapedName: escapeHtml(name || email),
  // Somebody may have two accounts, or a namesake: the e-mail address tells who gets the role.
  organization: [name && email, organization].filter(Boolean).join(', '),
  thumbnail: UserUtils.getDefaultAvatarPath(id),
});

/** Searches all users of the server, and gives a role to each that is tapped. Others can be invited by e-mail. */
export class SelectUsersPageClass extends BasePageClass {
  private readonly header = new MenuHelperClass(ID);
  private readonly scope = {
    loading: false,
    inviteBtn: false,
    autoUsers: [] as SelectedUser[],
    selectedUsers: [] as SelectedUser[],
  };
  private readonly searchSoon = debounce(() => this.onTyped(), SEARCH_AFTER_MS);
  private shownOptions?: SelectUsersOptions;
  private field?: Elements;
  private lastText = '';
  private request?: Suspend;
  private watcher?: ScopeWatcher;
  private isRoleChanged = false;

  constructor() {
    super({ id: ID, viewId: 'project/select-users', weight: 53 });
    Broadcast.on(CalverinEvents.onLogout, () => {
      this.reset();
      this.header.setTitle(this.getTitle());
    });
    UseConfig.on(() => {
      if (AppConfig.features.canRegister === false) this.scope.inviteBtn = false;
    });
  }

  /** Open the page when this has resolved. */
  async setOptions(options: SelectUsersOptions): Promise<void> {
    this.reset();
    this.shownOptions = options;
    this.isRoleChanged = false;
    const users = await UserUtils.getUsersByIds(options.users);
    if (options === this.shownOptions) this.scope.selectedUsers = users.map(toSelected);
  }

  getSelected(): readonly SelectedUser[] {
    return this.scope.selectedUsers;
  }

  /** Whether somebody was added since `setOptions`. */
  hasAdded(): boolean {
    return this.isRoleChanged;
  }

  onFindUsersDone(users: unknown): void {
    const selected = new Set(this.scope.selectedUsers.map(({ id }) => id));
    const found = Array.isArray(users) ? (users as FoundUser[]) : [];
    this.showFound(found.filter(({ id }) => !selected.has(id)).map(toSelected));
    this.scope.inviteBtn = !found.length && this.canInvite();
  }

  override prepareDomContent(content: Elements): void {
    this.header.prepareContent(content, { title: this.getTitle(), menuBtn: false, onBackClick: () => Route.back() });
    this.watcher?.destroy();
    this.watcher = watchScope(content, this.scope);
    this.field = content.find('.invite-field').on(INPUT_EVENTS, () => this.onInput());
    onTap(content, 'invite-btn', () => void this.invite());
    onClick(content.find('.autocomplete-list'), 'user', (row) => void this.add(row.attr('data-id')));
  }

  /** Without a role, as after a reload, there is nothing to do here. */
  override hasAccess(): boolean | undefined {
    return this.shownOptions ? undefined : false;
  }

  override onShow(): void {
    this.header.setTitle(this.getTitle());
  }

  override onSwitchEnd(isIn: boolean): void {
    if (!isIn) return;
    this.field?.trigger('focus');
    if (AppConfig.features.autoFillUsers) this.search('');
  }

  override onHide(): void {
    this.reset();
  }

  private getTitle(): string {
    return this.shownOptions?.title || 'selectUsers.title';
  }

  /** A mail program copies "Anna <anna@site.example>". The server finds and invites people by the address alone. */
  private getText(): string {
    const text = String(this.field?.val() ?? '').trim();
    // A list of several addresses stays as it is: the user would not notice that only one is invited.
    return /^[^<]*<([^\s<>]+@[^\s<>]+)>[;,]?$/.exec(text)?.[1] ?? text;
  }

  private reset(): void {
    this.stopSearch();
    this.shownOptions = undefined;
    this.scope.selectedUsers = [];
    this.showFound([]);
    this.field?.val('');
    this.lastText = '';
    this.scope.inviteBtn = false;
  }

  private stopSearch(): void {
    this.searchSoon.stop();
    this.request?.stop();
    this.request = undefined;
    this.scope.loading = false;
  }

  /** The members would otherwise push the found users off a phone's screen. */
  private showFound(users: SelectedUser[]): void {
    this.scope.autoUsers = users;
    this.content?.toggleClass('hide-selected', users.length > 0);
  }

  private onInput(): void {
    if (this.getText() === this.lastText) return;
    this.scope.inviteBtn = false;
    this.searchSoon();
  }

  private onTyped(): void {
    this.stopSearch();
    this.lastText = this.getText();
    if (this.lastText) this.search(this.lastText);
    else this.showFound([]);
  }

  private search(text: string): void {
    this.stopSearch();
    this.scope.loading = true;
    this.request = findUsers(text)
      .done(({ response }: HttpResult) => this.onFindUsersDone(response))
      .always(() => (this.scope.loading = false));
  }

  private canInvite(): boolean {
    const email = this.getText().toLowerCase();
    const isMember = this.scope.selectedUsers.some((user) => user.email.toLowerCase() === email);
    return Validate.isEmail(email) && !isMember && AppConfig.features.canRegister !== false;
  }

  private async add(userId?: string): Promise<void> {
    const { shownOptions: options } = this;
    const found = this.scope.autoUsers.find(({ id }) => id === userId);
    if (!options || !found || found.state !== 'normal') return;
    this.stopSearch();
    await this.giveRole(options, found);
  }

  private async giveRole(options: SelectUsersOptions, found: SelectedUser): Promise<void> {
    if (options === this.shownOptions) this.scope.selectedUsers.push({ ...found });
    found.state = 'loading';
    try {
      await RoleMembers.add(options.projId, options.id, [found.id]);
      if (options === this.shownOptions) this.isRoleChanged = true;
      found.state = 'done';
    } catch (failure) {
      const isMember = isRequestFailure(failure) && Number(failure.code) === ALREADY_IN_ROLE;
      found.state = isMember ? 'done' : 'normal';
      if (options === this.shownOptions) {
        this.scope.selectedUsers = this.scope.selectedUsers.filter(({ id }) => id !== found.id);
      }
      if (isMember) notify('error', 'selectUsers.exist');
      else showFailure(failure);
    }
  }

  private async invite(): Promise<void> {
    const { shownOptions: options } = this;
    const email = this.getText();
    if (!options || !this.canInvite()) return;
    Object.assign(this.scope, { loading: true, inviteBtn: false });
    try {
      const answer = await DomainContextProvider.controllerByType(ObjectType.USER).inviteUser(options.id, email);
      const user = (answer as { response?: FoundUser } | undefined)?.response;
      // The invitation names the role, but no project.
      if (user) await this.giveRole(options, toSelected(user));
    } catch (failure) {
      if (options === this.shownOptions) this.scope.inviteBtn = this.canInvite();
      showFailure(failure);
    }
    if (options === this.shownOptions) this.scope.loading = false;
  }
}
