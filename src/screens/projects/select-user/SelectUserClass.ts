import { type EscapedHtml, escapeHtml } from '~/kernel/text/escapeHtml';
import { ObjectSearch } from '~/kernel/text/ObjectSearch';
import { Sorting } from '~/kernel/text/Sorting';
import { latestOnly } from '~/kernel/values/latestOnly';
import { translate } from '~/i18n/translate';
import { logFailure } from '~/server/rest/failures/logFailure';
import { AssignmentUtils } from '~/entities/assignment/AssignmentUtils';
import { readPolicyHolders } from '~/entities/assignment/readPolicyHolders';
import type { User } from '~/entities/user/User';
import { UserUtils } from '~/entities/user/UserUtils';
import type { Elements } from '~/page-framework/dom/dom';
import { onClick } from '~/page-framework/dom/onClick';
import { onTap } from '~/page-framework/dom/onTap';
import type { ScopeWatcher } from '~/page-framework/dom/ScopeWatcher';
import { watchScope } from '~/page-framework/dom/watchScope';
import { SearcherClass } from '~/page-framework/lists/search/SearcherClass';
import { Route } from '~/page-framework/router/Route';
import type { PolicyType } from '~/vocabulary/PolicyType';

export interface UserEntry {
  id: string;
  name: string;
  escapedName: EscapedHtml;
  organization: string;
  thumbnail: string;
  /** Whether the user is chosen. */
  state: boolean;
}

interface SortParams {
  sortField?: keyof UserEntry;
  /** Sorts in ascending order. */
  sortAsRevert?: boolean;
}

const SEARCHED_FIELDS = ['name', 'organization'] as const;

const toEntry = ({ id, name, email, organization }: User, state: boolean): UserEntry => ({
  id,
  name: name || email || '',
  escapedName: escapeHtml(name || email || ''),
  organization: organization ?? '',
  thumbnail: UserUtils.getDefaultAvatarPath(id),
  state,
});

/**
 * The users of a project from whom one or several are chosen. A single choice, or "clear", goes back to the former
 * page.
 */
export class SelectUserClass {
  private readonly scope = { status: 'loading', errorMsg: '', users: [] as UserEntry[], showClearBtn: true };
  private readonly loads = latestOnly();
  private readonly searcher = new SearcherClass({
    searchParams: { onDone: () => this.loadItems(), onClear: () => this.loadItems(), onReset: () => this.loadItems() },
  });
  private watcher?: ScopeWatcher;
  private policy?: PolicyType;
  /** All users of the project, and the ids of those who hold the policy. */
  private allUsers: UserEntry[] = [];
  private holders?: ReadonlySet<string>;
  private selectedUsers: readonly UserEntry[] = [];
  private hasSelected = false;
  private isMultiSelect = false;

  constructor(private readonly sort: SortParams = {}) {}

  prepareContent(content: Elements): Elements {
    this.watcher?.destroy();
    this.watcher = watchScope(content, this.scope);
    this.searcher.prepareContent(content);
    onClick(content.find('.maintance'), 'user', (row) => this.choose(row.attr('data-id')));
    onTap(content, 'clear-btn', () => this.leaveWith([]));
    return content;
  }

  onShow(): void {
    this.hasSelected = false;
    this.searcher.resetSearch();
  }

  onHide(): void {
    this.scope.users = [];
  }

  /** Also drops an answer that is still under way. */
  forget(): void {
    this.loads.drop();
    this.allUsers = [];
    this.selectedUsers = [];
    this.loadItems();
  }

  /** Set the policy first. A failure is shown in place of the list. */
  async setUsersByProject(projectId: string, selectedIds: string | readonly string[] = []): Promise<void> {
    const isNewest = this.loads.next();
    const selected = [selectedIds].flat();
    Object.assign(this.scope, { status: 'loading', errorMsg: '', users: [] });
    this.allUsers = [];
    try {
      await AssignmentUtils.initAssignments();
      const holders = this.policy && (await readPolicyHolders(projectId, this.policy));
      const users = await AssignmentUtils.getAllAssignedUsers(projectId);
      if (!isNewest()) return;
      this.holders = holders;
      this.allUsers = users
        .filter((user) => !UserUtils.isDeleted(user))
        .map((user) => toEntry(user, selected.includes(user.id)));
      this.scope.status = 'done';
      this.loadItems();
    } catch (failure) {
      logFailure('the users of a project could not be read', failure);
      const errorMsg = translate.getTranslate('system.checkServConn');
      if (isNewest()) Object.assign(this.scope, { status: 'error', errorMsg });
    }
  }

  /** Shows the users who match the search and hold the policy. */
  loadItems(): void {
    const text = this.searcher.getSearchValue();
    const shown = this.allUsers.filter(
      (user) =>
        (this.holders?.has(user.id) ?? true) && ObjectSearch.searchInObjectFieldsData(user, SEARCHED_FIELDS, text),
    );
    this.scope.users = Sorting(shown, this.sort.sortField, this.sort.sortAsRevert);
  }

  setIsMultiSelect(isMultiSelect = false): void {
    this.isMultiSelect = isMultiSelect;
  }

  setShowClearBtn(isShown: boolean): void {
    this.scope.showClearBtn = isShown;
  }

  /** Only users who hold the policy through a role on the project are offered; without a policy, all are. */
  setPolicyType(policy?: PolicyType): void {
    this.policy = policy;
  }

  /** Whether the user has chosen somebody, or nobody by "clear", since the list was shown. */
  isSelected(): boolean {
    return this.hasSelected;
  }

  getSelectedUsers(): readonly UserEntry[] {
    return this.selectedUsers;
  }

  private choose(id?: string): void {
    const user = this.allUsers.find((each) => each.id === id);
    if (!user) return;
    if (!this.isMultiSelect) return this.leaveWith([user]);
    user.state = !user.state;
    this.hasSelected = true;
    this.selectedUsers = this.allUsers.filter(({ state }) => state);
  }

  private leaveWith(users: readonly UserEntry[]): void {
    this.selectedUsers = users;
    this.hasSelected = true;
    Route.back();
  }
}
