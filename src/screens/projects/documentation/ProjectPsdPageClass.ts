import { notify } from '~/kernel/ports/notify';
import { Acl } from '~/access/Acl';
import { rightOf } from '~/access/rightOf';
import { AppStore } from '~/offline-store/store/AppStore';
import { dom, type Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import { Templater } from '~/page-framework/dom/Templater';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import { ShortPathClass } from '~/page-framework/project/path/ShortPathClass';
import { ProjectSectionPageClass } from '~/page-framework/project/ProjectSectionPageClass';
import { addressOf } from '~/page-framework/router/addressOf';
import { Route } from '~/page-framework/router/Route';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { DimmedButtons } from '~/page-framework/widgets/DimmedButtons';
import { canOpenPlan } from '~/viewer/offline/canOpenPlan';
import { ObjectType } from '~/vocabulary/ObjectType';
import { downloadPlan } from './downloadPlan';
import { PlanCreate } from './PlanCreate';
import { ProjectPsdListClass } from './ProjectPsdListClass';
import type { DocumentRow } from './toDocumentRow';
import { PlanUploads } from './upload/PlanUploads';

interface ExtraButton {
  template: string;
  callback: () => void;
  /** The button and its separator, once the page is drawn. */
  elements?: Elements;
}

const ID = 'project-psd';
const WEIGHT = 11;

function openCreatePopup(): void {
  if (!PlanCreate.canCreatePlan()) return PlanCreate.showCantCreatePlan();
  PageInstanceStorage.requirePage('psd-create-popup').showCreatePsdPopup(() => {});
}

/** The documentation of a project: its folders and plans. */
export class ProjectPsdPageClass extends ProjectSectionPageClass<ProjectPsdListClass> {
  private readonly buttons = new Map<string, ExtraButton>();

  constructor() {
    super({ id: ID, weight: WEIGHT }, new ProjectPsdListClass(), new ShortPathClass({ includeFolders: true }));
    this.tab.init({
      uploadDirective: PlanCreate.getUploadDirective(),
      onLoaded: (parent) => this.showPlace(parent),
      onItemSelect: (_id, _rowElement, element, row) => {
        if (element.closest('.is-file').length) downloadPlan(row);
        else this.open(row);
      },
    });
  }

  getParentId(): string | null {
    return this.tab.getParentId();
  }

  /** Adds a button, given as a template, after the page's own buttons. */
  addButton(key: string, template: string, callback: () => void): void {
    this.removeButton(key);
    const button = { template, callback };
    this.buttons.set(key, button);
    this.drawButton(button);
  }

  removeButton(key: string): void {
    this.buttons.get(key)?.elements?.remove();
    this.buttons.delete(key);
  }

  override prepareDomContent(content: Elements): void {
    super.prepareDomContent(content);
    for (const button of this.buttons.values()) this.drawButton(button);
    onTap(content.find('.big-blue-btn'), 'big-blue-btn', openCreatePopup);
    DimmedButtons.dimUnless(content.find('.big-blue-btn'), () => PlanCreate.canCreatePlan());
    DimmedButtons.dimUnless(content.find('.do-add-new-folder'), () => this.tab.canCreateNewItem());
    PlanCreate.initUploadBtn(content.find('.add-new-plan'), ID);
  }

  override onShow(): void {
    super.onShow();
    PlanCreate.enableUploadBtn(ID);
  }

  override onBeforeHide(byPopup: boolean): void {
    if (!byPopup) PlanCreate.disableUploadBtn();
  }

  protected override forgetUser(): void {
    PlanUploads.abortAll();
  }

  private drawButton(button: ExtraButton): void {
    if (!this.content) return;
    const element = dom.parse(Templater.translate(button.template)).on('kvclick', () => button.callback());
    button.elements = element.add(dom.parse('<span class="n-separator"></span>'));
    this.content.find('.def-default-btns').append(button.elements);
  }

  private open(row: DocumentRow): void {
    const isFolder = row.type === ObjectType.FOLDER;
    if (!isFolder && !canOpenPlan(row)) return notify('error', 'project.psd.inProgress');
    if (!isFolder && AppStore.isRestoreMode()) return notify('info', 'project.psd.noOpenWhenRestore');
    if (!Acl.hasAccessByEntity(rightOf(row.type, 'read'), row)) return notify('error', 'project.access.no-read');
    if (isFolder) RouteCommander.setKey('fd', row.id);
    else Route.pushState(addressOf('editor', { pl: row.id }));
  }
}
