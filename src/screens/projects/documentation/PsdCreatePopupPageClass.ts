import { onEvents } from '~/kernel/base/onEvents';
import { whileShown } from '~/kernel/base/whileShown';
import { notify } from '~/kernel/ports/notify';
import { latestOnly } from '~/kernel/values/latestOnly';
import { showFailure } from '~/server/rest/failures/showFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { Acl } from '~/access/Acl';
import { PlanStatus } from '~/entities/plan/PlanStatus';
import { ProjectUtils } from '~/offline-store/project-tree/ProjectUtils';
import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import type { ScopeWatcher } from '~/page-framework/dom/ScopeWatcher';
import { watchScope } from '~/page-framework/dom/watchScope';
import { BasePopupPageClass } from '~/page-framework/pages/BasePopupPageClass';
import { PlanCreateEvents } from '~/vocabulary/events/plans/PlanCreateEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { Lotsia } from '../outside-systems/Lotsia';
import { OutsideDocumentsClass } from '../outside-systems/OutsideDocumentsClass';
import { Pilotice } from '../outside-systems/Pilotice';
import { Vault } from '../outside-systems/Vault';
import { PlanCreate } from './PlanCreate';
import { ProjectPsdListClass } from './ProjectPsdListClass';
import type { DocumentItem } from './toDocumentRow';

interface ExtraSource {
  id: string;
  title: string;
  cb: () => void;
}

const ID = 'psd-create-popup';
const SYSTEMS = [Lotsia, Pilotice, Vault];

/**
 * Lets the user choose the source of a new plan: a file, a plan of any project, a document of an outside system, or a
 * source added by `addButton`.
 */
export class PsdCreatePopupPageClass extends BasePopupPageClass {
  private readonly scope = {
    title: 'project.psd.create.title',
    list: [] as ExtraSource[],
    /** What is shown in place of the list of sources. */
    view: '' as '' | 'tree' | 'outside',
    useBack: false,
    lotsia: false,
    pilotice: false,
    vault: false,
  };
  private readonly outside = new OutsideDocumentsClass();
  private readonly tree = new ProjectPsdListClass();
  /** Over a slow network an impatient second tap would make a second copy. */
  private readonly choices = latestOnly();
  private readonly subscriptions = whileShown(() => [onEvents(PlanCreateEvents.uploadStart, () => this.closePopup())]);
  private watcher?: ScopeWatcher;
  private onClosed?: (result: false) => void;

  constructor() {
    super({
      id: ID,
      viewId: 'project/psd-create-popup',
      weight: 71,
      parentPageId: 'project-psd',
      closeByClick: true,
      overflow: true,
    });
    this.tree.init({
      showProjects: true,
      useDotNavigation: true,
      search: false,
      contextMenu: false,
      onItemSelect: (id) => this.choose(id).catch(showFailure),
    });
  }

  /** Returns false if the popup is open already. */
  showCreatePsdPopup(callback: (result: false) => void): boolean {
    if (this.shown) return false;
    this.onClosed = callback;
    this.showPopup();
    return true;
  }

  addButton(id: string, title: string, cb: () => void): void {
    this.removeButton(id);
    this.scope.list.push({ id, title, cb });
  }

  removeButton(id: string): void {
    this.scope.list = this.scope.list.filter((source) => source.id !== id);
  }

  override hasAccess(): boolean {
    return Boolean(this.onClosed);
  }

  override prepareDomContent(content: Elements): void {
    this.watcher?.destroy();
    this.watcher = watchScope(content, this.scope);
    onTap(content, 'back-action', () => this.show(''));
    onTap(content, 'btn-close', () => this.closePopup());
    onTap(content, 'link-to-open-tree', () => this.openTree());
    onTap(content, 'extra-source', (row) => this.scope.list[row.index()]?.cb());
    PlanCreate.initUploadBtn(content.find('.btn-link-upload'), ID);
    for (const system of SYSTEMS) {
      onTap(content, `link-to-upload-${system.id}`, () => {
        if (!PlanCreate.canCreatePlan()) return PlanCreate.showCantCreatePlan();
        this.show('outside');
        this.outside.open(system);
      });
    }
    this.tree.prepareContent(content.find('.project-tree'));
    this.outside.prepareContent(content.find('.outside-documents'));
  }

  override onShow(): void {
    this.subscriptions.onShow();
    for (const { id, isOn } of SYSTEMS) this.scope[id] = isOn();
  }

  override onHide(): void {
    this.subscriptions.onHide();
    const { onClosed } = this;
    this.onClosed = undefined;
    this.show('');
    onClosed?.(false);
  }

  private openTree(): void {
    if (!PlanCreate.canCreatePlan()) return PlanCreate.showCantCreatePlan();
    this.show('tree');
    this.tree.onShow();
    void this.tree.updateList();
  }

  private show(view: 'tree' | 'outside' | ''): void {
    const former = this.scope.view;
    Object.assign(this.scope, { view, useBack: Boolean(view) });
    this.choices.drop();
    if (former === 'tree') this.tree.onHide();
    if (former === 'outside') this.outside.close();
  }

  private async choose(id: string): Promise<void> {
    const isNewest = this.choices.next();
    const item: DocumentItem | undefined = await ProjectUtils.getById(id);
    if (!isNewest()) return;
    // The "../" row of a root project has its organisation's id, which finds no item: show the root projects.
    if (!item) return this.tree.reloadList(null);
    const isPlan = item.type === ObjectType.PLAN;
    if (isPlan && item.status !== PlanStatus.NORMAL) return notify('error', 'project.psd.inProgress');
    if (!Acl.hasAccessByEntity(isPlan ? 'plan.read' : 'folder.read', item)) {
      return notify('error', 'project.access.no-read');
    }
    return isPlan ? this.clone(id, isNewest) : this.tree.reloadList(id);
  }

  private async clone(planId: string, isStillShown: () => boolean): Promise<void> {
    this.tree.overflowEnable();
    await DomainContextProvider.controllerByType(ObjectType.PLAN)
      .clonePlan(planId, this.tree.getParentId()!)
      .finally(() => this.tree.overflowDisable());
    notify('info', 'project.psd.create.cloned');
    // The user may have closed the popup meanwhile, and opened it again.
    if (isStillShown()) this.closePopup();
  }
}
