import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { Elements } from '~/page-framework/dom/dom';
import { MenuHelperClass } from '~/page-framework/header/MenuHelperClass';
import { BasePageClass } from '~/page-framework/pages/BasePageClass';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { TaskState } from '~/vocabulary/TaskState';
import { EditorHelper } from '../../editor/EditorHelper';
import { EditorState } from '../../editor/EditorState';
import { OpenEditTask } from '../dialog/OpenEditTask';
import { createTaskSections } from './createTaskSections';
import { RemarksListClass } from './RemarksListClass';
import { TaskListViewModel } from './TaskListViewModel';

/** A link may name another sheet than the one that the plan editor showed last. */
function getLinked(): { pl?: string; st?: string } {
  const [pl, st] = [RouteCommander.getKey('pl'), RouteCommander.getKey('st')];
  return pl && st ? { pl, st } : {};
}

const getSheetId = (): string | undefined => getLinked().st ?? EditorHelper.getFilters().sheetId;

async function getCurrentSheetPath(): Promise<string | undefined> {
  const id = getSheetId();
  const open = EditorState.getCurrentSheet();
  const sheet = open?.id === id ? open : await DomainContextProvider.queryByType(ObjectType.SHEET).getById(id);
  return sheet && PathUtils.getEntityPath(sheet);
}

/** The tasks of the sheet that is open in the plan editor, or that a link names. */
export class SheetTasksPageClass extends BasePageClass {
  private readonly header = new MenuHelperClass(this.id);
  private readonly list: RemarksListClass;
  private shownId?: string;

  constructor() {
    super({ id: 'sheet-tasks', weight: 30 });
    const sections = createTaskSections({ place: getCurrentSheetPath, loggerPrefix: 'sheet-remarks' });
    this.list = new RemarksListClass(new TaskListViewModel(sections, { onSelectItem: (id) => OpenEditTask(id) }));
    this.list.init({ search: true, isPartOfPlace: true, getCurrentParentId: getSheetId });
  }

  getAclEntryId = (): string | undefined => RouteCommander.getKey('pl');

  getShownTaskTypes = (): TaskState[] => this.list.getShownTaskTypes();

  getPageSpecificFilters = () => EditorHelper.getFilters();

  override prepareDomContent(content: Elements): void {
    this.header.prepareContent(content, {
      title: 'sheetTasks.title',
      onBackClick: () => EditorHelper.navigate('editor', getLinked()),
    });
    this.list.prepareContent(content);
  }

  override onShow(): void {
    this.shownId = getSheetId();
    this.list.onShow();
  }

  override onHide(): void {
    this.list.onHide();
  }

  /** Popups change the address, too. */
  override onRouteChanged(): void {
    const id = getSheetId();
    if (id === this.shownId) return;
    this.shownId = id;
    this.list.onRouteChanged();
    void this.list.updateList();
  }

  override onSwitchEnd(isIn: boolean): void {
    if (isIn) void this.list.updateList();
  }

  override async getProjectEntryId(): Promise<string | undefined> {
    await awaitStartContexts();
    const plan = await DomainContextProvider.queryByType(ObjectType.PLAN).getById(RouteCommander.getKey('pl'));
    return PathUtils.getLastIdByType(plan?.ancestry, ObjectType.PROJECT);
  }
}
