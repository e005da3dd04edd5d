import { notify } from '~/kernel/ports/notify';
import { NaturalSort } from '~/kernel/text/NaturalSort';
import { latestOnly } from '~/kernel/values/latestOnly';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { showFailure } from '~/server/rest/failures/showFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { SpecificationUtils } from '~/data/core/specification/SpecificationUtils';
import { Acl } from '~/access/Acl';
import type { Elements } from '~/page-framework/dom/dom';
import { MenuHelperClass } from '~/page-framework/header/MenuHelperClass';
import { BasePageClass } from '~/page-framework/pages/BasePageClass';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { DocumentRow } from '../../projects/documentation/toDocumentRow';
import { EditorHelper } from '../EditorHelper';
import { PsdListClass } from './PsdListClass';

/** Lists the plans whose sheets can be placed on the open one. */
export class ProjectPlansPageClass extends BasePageClass {
  private readonly header = new MenuHelperClass('sheet-task');
  private readonly list = new PsdListClass();
  private readonly openings = latestOnly();

  constructor() {
    super({ id: 'project-plans', viewId: 'editor/genplan/project-plans', weight: 31 });
    this.list.init({ onItemSelect: (_id, _rowElement, _element, row) => void this.choose({ ...row }) });
  }

  override prepareDomContent(content: Elements): void {
    this.header.prepareContent(content, {
      title: 'subplans.choosePlan',
      menuBtn: false,
      onBackClick: () => this.goBack(),
    });
    this.list.prepareContent(content);
  }

  override onShow(): void {
    this.list.onShow();
  }

  override onHide(): void {
    this.dropOpening();
    this.list.onHide();
  }

  override onRouteChanged(): void {
    this.dropOpening();
    this.list.onRouteChanged();
  }

  private async goBack(): Promise<void> {
    this.list.resetSearch();
    const { folderId } = EditorHelper.getProjectData();
    try {
      const folder = folderId && (await DomainContextProvider.queryByType(ObjectType.FOLDER).getById(folderId));
      EditorHelper.processBackAction(this.id, folder || undefined);
    } catch (failure) {
      showFailure(failure);
    }
  }

  private async choose(row: DocumentRow): Promise<void> {
    if (row.type === ObjectType.FOLDER) {
      this.list.resetSearch();
      if (Acl.hasAccessByEntity('folder:read')) RouteCommander.setKey('fd', row.id);
      else notify('error', 'project.access.no-read');
    }
    if (row.type === ObjectType.PLAN) await this.openSheets(row.id);
  }

  /** The user has gone back before the sheets came. */
  private dropOpening(): void {
    this.openings.drop();
    this.list.overflowDisable();
  }

  private async openSheets(planId: string): Promise<void> {
    const isNewest = this.openings.next();
    this.list.overflowEnable();
    try {
      const plan = await DomainContextProvider.queryByType(ObjectType.PLAN).getById(planId);
      const ofPlan = SpecificationUtils.findByAncestry(PathUtils.getEntityPath(plan));
      const sheets = plan ? [...(await DomainContextProvider.queryByType(ObjectType.SHEET).getWhere(ofPlan))] : [];
      if (!isNewest()) return;
      if (!plan || !sheets.length) return notify('error', 'subplans.sheets-empty');
      NaturalSort(sheets, 'position');
      PageInstanceStorage.requirePage('plan-sheets').setSheetsForPlan(plan, sheets);
      EditorHelper.navigate('plan-sheets', { pj: EditorHelper.getProjectData().projectId });
    } catch (failure) {
      if (isNewest()) showFailure(failure);
    } finally {
      if (isNewest()) this.list.overflowDisable();
    }
  }
}
