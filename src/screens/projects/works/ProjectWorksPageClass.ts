import { reaction } from 'mobx';
import { notify } from '~/kernel/ports/notify';
import { translate } from '~/i18n/translate';
import type { Elements } from '~/page-framework/dom/dom';
import { FiltersPanelClass } from '~/page-framework/filters/FiltersPanelClass';
import type { HeaderParams } from '~/page-framework/header/MenuHelperClass';
import { findKnownProject } from '~/page-framework/project/findKnownProject';
import { ShortPathClass } from '~/page-framework/project/path/ShortPathClass';
import { ProjectHelper } from '~/page-framework/project/ProjectHelper';
import { ProjectSectionPageClass } from '~/page-framework/project/ProjectSectionPageClass';
import { ObjectType } from '~/vocabulary/ObjectType';
import { PlanCreate } from '../documentation/PlanCreate';
import { makeWorksFilters } from './makeWorksFilters';
import { ProjectListViewModel } from './ProjectListViewModel';
import { ProjectWorksListClass } from './ProjectWorksListClass';

/** The structure of a project: the works directly below it. */
export class ProjectWorksPageClass extends ProjectSectionPageClass<ProjectWorksListClass> {
  private readonly filters = new FiltersPanelClass();

  constructor() {
    const list = new ProjectWorksListClass(new ProjectListViewModel());
    super({ id: 'project-works', weight: 10 }, list, new ShortPathClass());
    list.init({ showCurrentWorkInfo: true, onLoaded: (project) => this.showPlace(project) });
    this.filters.init({
      availableFilters: makeWorksFilters(),
      onChange: () => list.setFilters(this.filters.getEnabledFilters()),
    });
    reaction(
      () => findKnownProject()?.id,
      () => this.shown && this.header.contentUpdated(),
    );
  }

  override prepareDomContent(content: Elements): void {
    super.prepareDomContent(content);
    this.filters.prepareContent(content.find('.projects-filters'));
    PlanCreate.initUploadBtn(content.find('.upload-plan'), this.id, () =>
      notify('info', translate.getTranslate('upload.started', 'project.psd.t')),
    );
  }

  override onShow(): void {
    super.onShow();
    this.header.contentUpdated();
    PlanCreate.enableUploadBtn(this.id);
  }

  override onBeforeHide(byPopup: boolean): void {
    if (!byPopup) PlanCreate.disableUploadBtn();
  }

  /** The list is loaded again at each visit, so its scroll position is not kept. */
  override onHide(): void {
    super.onHide();
    this.topPos = 0;
  }

  protected override forgetUser(): void {
    this.filters.clear();
    this.tab.setFilters({});
  }

  protected override getHeaderParams(): HeaderParams {
    return { search: true, favorite: { type: ObjectType.PROJECT, getCurrent: findKnownProject } };
  }

  protected override goBack(): Promise<void> {
    const project = this.getKnownPlace();
    const hasParent = async () => Boolean(await ProjectHelper.getProjectById(project?.parentId));
    return ProjectHelper.processBackAction(this.id, project, hasParent);
  }
}
