import { notify } from '~/kernel/ports/notify';
import { showFailure } from '~/server/rest/failures/showFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import type { ProjectController } from '~/entities/project/ProjectController';
import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';
import { AppStore } from '~/offline-store/store/AppStore';
import { ObjectType } from '~/vocabulary/ObjectType';
import { dom, type Elements } from '../dom/dom';
import { Overflow } from '../pages/Overflow';
import { type ContextMenuAction, ContextMenuClass } from '../widgets/ContextMenuClass';
import { TabItemConfirm } from '../widgets/TabItemConfirm';
import { CONST_RMTYPES } from './CONST_RMTYPES';
import { ItemPrompts } from './ItemPrompts';
import { ItemRules } from './ItemRules';
import { ListModes } from './ListModes';
import { ListTabClass } from './ListTabClass';
import type { ListTabParams, TabRow } from './ListTabParams';
import { ProjectItemMenuOptions } from './ProjectItemMenuOptions';
import { ProjectRemoves, type RemoveMethod } from './ProjectRemoves';
import type { TreeItem } from './TreeItem';

const { CONST_RMTYPE_NOREMOVE, CONST_RMTYPE_PROCESS, CONST_RMTYPE_REMOVE } = CONST_RMTYPES;

const METHODS: Readonly<Record<string, readonly [remove: RemoveMethod, restore: RemoveMethod]>> = {
  [ObjectType.PROJECT]: ['removeProject', 'restoreProject'],
  [ObjectType.FOLDER]: ['removeFolder', 'restoreFolder'],
  [ObjectType.PLAN]: ['removePlan', 'restorePlan'],
};

/** The base of the lists on a project's pages. The page calls `init` once, and forwards its lifecycle calls. */
export class ProjectListTabClass<
  Item extends TreeItem = TreeItem,
  Row extends TabRow = TabRow,
  Params extends ListTabParams<Item, Row> = ListTabParams<Item, Row>,
  Scope extends object = object,
> extends ListTabClass<Item, Row, Params, Scope> {
  private readonly contextMenu = new ContextMenuClass();
  /** The ids of the rows whose request is under way. */
  private readonly busy = new Set<string>();
  private modes?: ListModes;
  private overflow?: Overflow;

  /** Available once `awaitStartContexts` has resolved. */
  protected get projectController(): ProjectController {
    return DomainContextProvider.controllerByType(ObjectType.PROJECT);
  }

  override prepareContent(content: Elements): Elements {
    this.modes = new ListModes(content);
    content.on('click', (event) => {
      const element = dom(event.target as HTMLElement);
      if (element.closest('.component-root, .input-file').length) return;
      const button = element.closest('.btn-link');
      if (element.closest('.def-list-btn-mode').length) this.switchMode(element);
      else if (button.hasClass('do-load-again')) void this.reloadList();
      else this.onContentClick(button.length ? button : element);
      event.stopPropagation();
      // `preventDefault` would undo a check box that was toggled by keyboard.
      if (!element.is('input')) event.preventDefault();
    });
    return super.prepareContent(content);
  }

  override onShow(): void {
    this.leaveDeleteMode();
    super.onShow();
  }

  override onHide(): void {
    super.onHide();
    this.cleanRemoved();
    this.contextMenu.closeContextMenu();
    // A slow request goes on, but must not cover the next page.
    this.overflowDisable();
  }

  override onRouteChanged(): void {
    super.onRouteChanged();
    this.contextMenu.closeContextMenu();
  }

  override updateList(): Promise<void> {
    this.leaveDeleteMode();
    return super.updateList();
  }

  getContextMenuOptions(row: Row, _element: Elements, rowElement: Elements, isOwn: boolean): ContextMenuAction[] {
    const { getArchiveOption, getRestoreOption, getEraseOption } = ProjectItemMenuOptions;
    const archive = () => this.archiveItem(row, rowElement);
    if (AppStore.isMainMode()) return [getArchiveOption(archive, this.canRemoveAndRestore(row, isOwn))];
    return [
      ...(ItemRules.canRestoreItem(row, isOwn) ? [getRestoreOption(() => this.restoreItem(row))] : []),
      ...(ItemRules.canEraseItem(row) ? [getEraseOption(() => this.eraseItem(row))] : []),
    ];
  }

  /** Archives the row or, if it has just been archived in delete mode, restores it. */
  async archiveItem(row: Row, rowElement: Elements): Promise<void> {
    // A copy: a reload may reuse the row for another item while the confirmation is open.
    const item = { ...row };
    if (!this.canRemoveAndRestore(item, await EntityUtils.isOwn(item))) return refuseRemoval();
    const isRestore = rowElement.hasClass('def-item-restore');
    const method = this.getMethodByType(isRestore, item.type);
    if (!method) return;
    const onConfirm = () => void this.removeOrRestore(item.id, method, isRestore, rowElement);
    if (!isRestore) return TabItemConfirm.executeOnConfirm({ type: item.type!, name: this.getLabel(item) }, onConfirm);
    ItemPrompts.restorePrompt({ items: [item], type: item.type === ObjectType.PROJECT ? 'work' : 'psd', onConfirm });
  }

  restoreItem(row: Row): void {
    this.params.onRequestRestore?.([row]);
  }

  eraseItem(row: Row): void {
    this.params.onRequestErase?.([row]);
  }

  /** Adds a first row, "../", that leads one level up. */
  processDotNavigaton(
    parent: TreeItem | undefined,
    items: Item[],
    { useDotNavigation, showRoot }: { useDotNavigation?: boolean; showRoot?: boolean },
  ): void {
    if (!parent || !useDotNavigation || (!showRoot && !parent.parentId)) return;
    const { type, parentId, parentType, escapedName } = parent;
    const up = { id: parentId, type, parentId, parentType, rightBtn: 'root', escapedName: `../${escapedName}` };
    items.unshift(up as TreeItem as Item);
  }

  overflowEnable(): void {
    if (this.params.overflow) (this.overflow ??= this.defineOverflow()).enable();
  }

  overflowDisable(): void {
    this.overflow?.disable();
  }

  defineOverflow(): Overflow {
    return new Overflow();
  }

  canCreateNewItem(): boolean {
    return true;
  }

  canUpdateItem(_row: Row, _isOwn?: boolean): boolean | Promise<boolean> {
    return true;
  }

  /** Without a row: whether the delete mode may be entered. */
  canRemoveAndRestore(_row?: Row, _isOwn?: boolean): boolean {
    return true;
  }

  getMethodByType(isRestore: boolean, type?: string): RemoveMethod | undefined {
    return METHODS[type ?? '']?.[isRestore ? 1 : 0];
  }

  /** Resolves with false after a failure that has been shown. */
  processRemoveAndRestore(
    service: typeof ProjectRemoves,
    method: RemoveMethod,
    id: string,
    _rowElement: Elements,
  ): Promise<boolean> | void {
    return service[method](id);
  }

  cleanRemoved(): void {
    ProjectsCollection.cleanRemoved();
  }

  /** What the question before a removal calls the row. */
  protected getLabel(row: Row): string | undefined {
    return row.name;
  }

  onContentClick(_element: Elements): unknown {
    return false;
  }

  protected override onRowTap(row: Row, element: Elements): void {
    const rowElement = element.closest('.def-item');
    if (!rowElement.length || rowElement.hasClass('def-item-readonly') || this.busy.has(row.id)) return;
    if (this.params.contextMenu && element.closest('.context-menu-btn').length) {
      void this.openMenu(row, element, rowElement);
    } else if (!element.hasClass('btn-delete')) this.params.onItemSelect?.(row.id, rowElement, element, row);
    else if (this.modes?.isDeleting(rowElement)) void this.archiveItem(row, rowElement);
  }

  private openMenu(shown: Row, element: Elements, rowElement: Elements): Promise<void> {
    // A copy: a reload may reuse the row for another item while the menu is open.
    const row = { ...shown };
    const readOptions = async () => this.getContextMenuOptions(row, element, rowElement, await EntityUtils.isOwn(row));
    return this.contextMenu.openWhenKnown(readOptions(), element.offset()!);
  }

  private switchMode(button: Elements): void {
    if (!this.params.removeItem) return;
    if (button.closest('.view-list').length) {
      this.leaveDeleteMode(button);
      void this.reloadList();
    } else if (this.canRemoveAndRestore()) this.modes?.startDeleting(button);
    else refuseRemoval();
  }

  protected leaveDeleteMode(button?: Elements): void {
    this.modes?.stopDeleting(button);
    this.cleanRemoved();
  }

  private async removeOrRestore(id: string, method: RemoveMethod, isRestore: boolean, element: Elements) {
    const mark = (isRemoved: number) => {
      const row = this.getList().getScopeItem(id);
      if (row && 'isRemoved' in row) row.isRemoved = isRemoved;
      if (element.attr('data-id') !== id) return;
      element.toggleClass('def-processing', isRemoved === CONST_RMTYPE_PROCESS);
      element.toggleClass('def-item-restore', isRemoved === CONST_RMTYPE_REMOVE);
    };
    let isDone = false;
    this.busy.add(id);
    mark(CONST_RMTYPE_PROCESS);
    try {
      isDone = (await this.processRemoveAndRestore(ProjectRemoves, method, id, element)) !== false;
    } catch (failure) {
      this.overflowDisable();
      showFailure(failure);
    }
    this.busy.delete(id);
    mark(isDone === isRestore ? CONST_RMTYPE_NOREMOVE : CONST_RMTYPE_REMOVE);
  }
}

const refuseRemoval = () => notify('error', 'project.access.no-restore-remove');
