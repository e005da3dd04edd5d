import { Broadcast } from '~/kernel/base/Broadcast';
import { CurrentUser } from '~/server/session/CurrentUser';
import { Acl } from '~/access/Acl';
import { ApplicationState } from '~/access/ApplicationState';
import { MsProjectTaskHelper } from '~/offline-store/ms-project/MsProjectTaskHelper';
import { FilterTreeConst } from '~/page-framework/filters/FilterTreeConst';
import type { Project } from '~/entities/project/Project';
import { awaitRights } from '~/page-framework/project/awaitRights';
import { ProjectHelper } from '~/page-framework/project/ProjectHelper';
import { AppStoreModeEvents } from '~/vocabulary/events/AppStoreModeEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { RemarksFiltersEvents } from '~/vocabulary/events/pages/RemarksFiltersEvents';
import { PolicyType } from '~/vocabulary/PolicyType';
import { TaskFiltersStore } from './TaskFiltersStore';
import { TaskFiltersType } from './TaskFiltersType';

/**
 * The filters with which a user begins. In each project anew, contractors start with the tasks that are assigned to
 * them.
 */
export class DefaultTaskFiltersClass {
  /** The user and the project for which the store was filled last. */
  private filledFor?: string;
  private filling?: Promise<void>;
  /** Later, the stored filters may be those of another window. */
  private hasRead = false;

  install(): void {
    Broadcast.on(CalverinEvents.onLogin, () => void this.fill());
    Broadcast.on(CalverinEvents.onLogout, () => {
      this.filledFor = this.filling = undefined;
      this.hasRead = false;
      TaskFiltersStore.forget();
    });
    Broadcast.on(AppStoreModeEvents.onSet, () => TaskFiltersStore.clearIncludes());
  }

  /** Resolves when the store holds the filters for the current project. Never rejects. */
  async fill(): Promise<void> {
    const wanted = `${CurrentUser.getUserId()} ${ApplicationState.getCurrentProjectId()}`;
    if (this.filledFor !== wanted) {
      this.filledFor = wanted;
      this.filling = this.load(() => this.filledFor === wanted);
    }
    await this.filling;
  }

  private async load(isCurrent: () => boolean): Promise<void> {
    await awaitRights();
    const project = await ProjectHelper.getProjectById(ApplicationState.getCurrentProjectId());
    if (!isCurrent()) return;
    if (!this.hasRead) TaskFiltersStore.loadFromLS();
    this.hasRead = true;
    const userId = CurrentUser.getUserId();
    if (userId && project) this.fillFor(userId, project);
    Broadcast.trig(RemarksFiltersEvents.onReady);
  }

  private fillFor(userId: string, project: Project): void {
    const { ENABLED, DISABLED } = FilterTreeConst.STATE;
    const right = PolicyType.user_filterAssignToMe;
    const isContractor = Acl.hasAccessByEntity(right, project);
    // Who is a contractor in one project and an inspector in the next would find no tasks there.
    const isLeftOver = () =>
      TaskFiltersStore.getData()[TaskFiltersType.ASSIGN_USER]?.value === userId &&
      MsProjectTaskHelper.hasAccessInAnyProject(right);
    if (!isContractor && !isLeftOver()) return;
    const own = { state: isContractor ? ENABLED : DISABLED, value: userId };
    TaskFiltersStore.updateFilters({ [TaskFiltersType.ASSIGN_USER]: own });
    TaskFiltersStore.saveToLs();
  }
}

export const DefaultTaskFilters = new DefaultTaskFiltersClass();
