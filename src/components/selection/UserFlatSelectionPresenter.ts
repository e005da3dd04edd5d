import { makeObservable, observable, runInAction } from 'mobx';
import { IdentifiableUtils } from '~/kernel/values/IdentifiableUtils';
import { latestOnly } from '~/kernel/values/latestOnly';
import { logFailure } from '~/server/rest/failures/logFailure';
import { showLostConnection } from '~/server/rest/failures/showLostConnection';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { ApplicationState } from '~/access/ApplicationState';
import { readPolicyHolders } from '~/entities/assignment/readPolicyHolders';
import type { User } from '~/entities/user/User';
import type { UserSelectionItem } from '~/entities/user/UserMapper';
import { UserUtils } from '~/entities/user/UserUtils';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { PolicyType } from '~/vocabulary/PolicyType';
import { FlatSelectionPresenter } from './FlatSelectionPresenter';
import type { SelectionParams } from './SelectionPresenter';

export interface UserSelectionParams extends SelectionParams<User, UserSelectionItem> {
  /** Offers only users who hold this policy through a role on the project. */
  policyType?: PolicyType;
  /** The current project when absent. */
  projectId?: string | null;
  /** Takes the names of organisations from the organisations, not from the users. */
  needUpdateOrganization?: boolean;
}

const distinct = (ids: readonly (string | null | undefined)[]) =>
  [...new Set(ids)].filter((id): id is string => Boolean(id));

export class UserFlatSelectionPresenter extends FlatSelectionPresenter<User, UserSelectionItem> {
  /** An empty list must then not be drawn as "nothing found". */
  hasFailed = false;
  private readonly policyType: PolicyType | undefined;
  private readonly projectId: string | null;
  private readonly needUpdateOrganization: boolean;
  private readonly filterings = latestOnly();
  private needLoading = true;

  constructor({ policyType, projectId, needUpdateOrganization = false, ...params }: UserSelectionParams = {}) {
    super(params);
    this.policyType = policyType;
    this.projectId = projectId ?? ApplicationState.currentProjectId;
    this.needUpdateOrganization = needUpdateOrganization;
    makeObservable(this, { hasFailed: observable });
  }

  /** Whether skeletons replace the rows while the users are being filtered. */
  setNeedLoading(needLoading: boolean): void {
    this.needLoading = needLoading;
  }

  override async setItems(users: readonly User[]): Promise<void> {
    const isNewest = this.filterings.next();
    // Closing sets an empty list. That needs no request, and discards a filtering that is still running.
    if (!users.length) return this.take(users);
    if (this.needLoading) this.setIsLoading(true);
    try {
      const offered = await this.filterUsersByPolicy(users);
      const named = this.needUpdateOrganization ? await this.updateUserOrganization(offered) : offered;
      if (isNewest()) this.take(named);
    } catch (failure) {
      (isNewest() ? showLostConnection : logFailure)('the users could not be filtered', failure);
      if (isNewest()) this.take(undefined);
    }
  }

  async filterUsersByPolicy(users: readonly User[]): Promise<readonly User[]> {
    if (!this.policyType) return users;
    const holders = await readPolicyHolders(this.projectId, this.policyType);
    return users.filter((user) => this.canShowUser(user, holders));
  }

  canShowUser(user: User, holders: ReadonlySet<string>): boolean {
    return holders.has(user.id) && !UserUtils.isDeleted(user);
  }

  /** Returns copies, because the `User` objects are shared by all screens. */
  async updateUserOrganization(users: readonly User[]): Promise<User[]> {
    const ids = distinct(users.map(({ organizationId }) => organizationId));
    const organizations = IdentifiableUtils.asMap(
      await DomainContextProvider.queryByType(ObjectType.ORGANIZATION).getByIds(ids),
    );
    return users.map((user) => {
      const organization = organizations.get(user.organizationId ?? '')?.name;
      return organization ? Object.assign(EntityMapper.cloneEntity(user), { organization }) : user;
    });
  }

  /** With undefined, which stands for a failure, keeps the current items. */
  private take(users: readonly User[] | undefined): void {
    runInAction(() => {
      if (users) super.setItems(users);
      this.hasFailed = !users;
      this.showAtOnce();
      this.setIsLoading(false);
    });
  }
}
