import { action, makeObservable, observable, observableRef, runInAction } from 'mobx';
import { followEvents } from '~/kernel/base/followEvents';
import { onEvents } from '~/kernel/base/onEvents';
import type { Release } from '~/kernel/base/Release';
import { whileShown } from '~/kernel/base/whileShown';
import { notify } from '~/kernel/ports/notify';
import { latestOnly } from '~/kernel/values/latestOnly';
import { translate } from '~/i18n/translate';
import { showFailure } from '~/server/rest/failures/showFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import { Acl } from '~/access/Acl';
import { ApplicationState } from '~/access/ApplicationState';
import type { Project } from '~/entities/project/Project';
import { ProjectSeparate } from '~/offline-store/project-tree/ProjectSeparate';
import { readChildren } from '~/page-framework/project/readChildren';
import { loadScreen } from '~/components/root/loadScreen';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { RIGHTS_EVENTS } from '~/vocabulary/events/RIGHTS_EVENTS';
import { ObjectType } from '~/vocabulary/ObjectType';
import { PolicyType } from '~/vocabulary/PolicyType';
import { words } from './words';

type Draw = (viewModel: ProjectsMoveViewModel, anchor: HTMLElement | null) => Release;

const drawDialog: Draw = (viewModel, anchor) =>
  loadScreen(
    () => import('./drawMoveDialog'),
    ({ drawMoveDialog }) => drawMoveDialog(viewModel, anchor),
    viewModel.onCloseDialog,
  );
const { onProjectUpdated, beforeRemove } = ProjectEntriesEvents;

const query = () => DomainContextProvider.queryByType(ObjectType.PROJECT);

function mayRead(project: Project): boolean {
  const isAllowed = Acl.hasAccessByEntity(PolicyType.project_read, project);
  if (!isAllowed) notify('error', 'project.access.no-read');
  return isAllowed;
}

/**
 * The move dialog: the user browses the project tree, picks the new parent of the given projects, and sends the move.
 */
export class ProjectsMoveViewModel {
  /** The project whose children are listed; undefined at the top level. */
  currentItem?: Project = undefined;
  /** Undefined while loading. */
  projectsList?: readonly Project[] = undefined;
  targetItem?: Project = undefined;
  isSending = false;
  private selectedItems: readonly Project[] = [];
  /** Resolves `showMoveDialog`. Set only while the dialog is open. */
  private end?: (isMoved: boolean) => void;
  private readonly loads = latestOnly();
  private readonly subscriptions = whileShown(() => [
    followEvents([onProjectUpdated, beforeRemove, ...RIGHTS_EVENTS], () => this.updateProjectsList()),
    onEvents(beforeRemove, (removed) => {
      if (!this.selectedItems.some(({ id }) => removed[id])) return;
      notify('warning', words.key('move.popup.itemWasDeleted'));
      this.onCloseDialog();
    }),
  ]);

  constructor(private readonly draw: Draw = drawDialog) {
    makeObservable<this, 'enter'>(this, {
      currentItem: observableRef,
      projectsList: observableRef,
      targetItem: observableRef,
      isSending: observable,
      handleSetTargetId: action,
      enter: action,
    });
  }

  get targetId(): string | undefined {
    return this.targetItem?.id;
  }

  get currentTitle(): string {
    return this.currentItem?.name ?? translate.getTranslate('dash-projects.title');
  }

  get isBackEnabled(): boolean {
    return Boolean(this.currentItem);
  }

  get isMoveEnabled(): boolean {
    return Boolean(this.targetItem) && !this.isSending;
  }

  /** Opens the dialog at an element. Returns true if the move was sent; failures are shown here. */
  async showMoveDialog(anchor: HTMLElement | null, items: readonly { id: string }[]): Promise<boolean> {
    this.onCloseDialog();
    const isWanted = this.loads.next();
    const found = await Promise.all([
      query().getByIds(EntityUtils.getEntityIds(items)),
      query().getById(ApplicationState.getCurrentProjectId()),
    ]).catch((failure: unknown) => {
      // By now the user may have opened the dialog for other projects.
      if (isWanted()) showFailure(failure);
    });
    if (!found || !isWanted()) return false;
    const [moved, start] = found;
    const ended = new Promise<boolean>((resolve) => (this.end = resolve));
    this.selectedItems = moved;
    this.enter(start && mayRead(start) ? start : undefined);
    this.subscriptions.onShow();
    const remove = this.draw(this, anchor);
    const isMoved = await ended;
    remove();
    return isMoved;
  }

  onCloseDialog = (): void => this.close(false);

  handleSetTargetId(item: Project): void {
    if (!mayRead(item)) return;
    const isChosenAgain = item.id === this.targetId;
    this.targetItem = undefined;
    if (this.isMoved(item)) notify('error', words.key('move.popup.moveToItself'));
    else if (this.selectedItems.some(({ parentId }) => parentId === item.id)) {
      notify('error', words.key('move.popup.moveToSamePlace'));
    } else if (!isChosenAgain) this.targetItem = item;
  }

  /** A project that is being moved cannot be entered, so none of its descendants can become the target. */
  handleClickInto(item: Project): void {
    if (this.isMoved(item)) notify('error', words.key('move.popup.moveToItself'));
    else if (mayRead(item)) this.enter(item);
  }

  /** Goes to the parent project, or to the top level if the user can see none. */
  onBackClick = async (): Promise<void> => {
    const { currentItem } = this;
    try {
      const isBelowProject = currentItem?.parentType === ObjectType.PROJECT;
      const parent = isBelowProject ? await query().getById(currentItem.parentId) : undefined;
      if (currentItem === this.currentItem && (!parent || mayRead(parent))) this.enter(parent);
    } catch (failure) {
      showFailure(failure);
    }
  };

  onMoveButtonClick = async (): Promise<void> => {
    if (!this.isMoveEnabled) return;
    const { end } = this;
    runInAction(() => (this.isSending = true));
    try {
      await DomainContextProvider.controllerByType(ObjectType.PROJECT).moveItems(this.selectedItems, this.targetItem);
      if (end === this.end) this.close(true);
    } catch (failure) {
      showFailure(failure);
    }
    runInAction(() => (this.isSending = false));
  };

  private close(isMoved: boolean): void {
    this.subscriptions.onHide();
    this.loads.drop();
    this.end?.(isMoved);
    this.end = undefined;
    this.selectedItems = [];
  }

  private isMoved(item: Project): boolean {
    return this.selectedItems.some(({ id }) => id === item.id);
  }

  private enter(item: Project | undefined): void {
    this.currentItem = item;
    this.targetItem = this.projectsList = undefined;
    void this.updateProjectsList();
  }

  private async updateProjectsList(): Promise<void> {
    if (!this.end) return;
    const isNewest = this.loads.next();
    const children = await readChildren({ [ObjectType.PROJECT]: true }, this.currentItem).catch(showFailure);
    if (!isNewest()) return;
    runInAction(() => {
      this.projectsList = children ? ProjectSeparate.separateByTypes(children as Project[]) : (this.projectsList ?? []);
      // The chosen target may have been moved or removed meanwhile.
      this.targetItem = this.projectsList.find(({ id }) => id === this.targetId);
    });
  }
}
