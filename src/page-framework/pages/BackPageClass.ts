import { ObjectType } from '~/vocabulary/ObjectType';
import type { PageId } from '~/vocabulary/PageId';
import { addressOf } from '../router/addressOf';
import { RouteCommander } from '../router/RouteCommander';
import { PageCatcher } from './PageCatcher';
import { PageInstanceStorage } from './PageInstanceStorage';

/** The fields of an item from which the back address is built. */
export interface BackItem {
  projectId?: string;
  planId?: string;
  parentId?: string;
  type?: string;
  parentType?: string;
}

/** A visit to one of these does not change the page to return to. */
const AUXILIARY_PAGES: readonly PageId[] = ['plan-options', 'show-task-attach-preview', 'camera', 'select-date'];

type FindAddress = (id: string, item: BackItem) => string | false | undefined;

/** The back address for each value of the "back-page" argument. Older links use both names of the checklists. */
const BY_PAGE: Readonly<Partial<Record<string, FindAddress>>> = {
  'project-remarks': (id) => addressOf('project-remarks', { pj: id }),
  'sheet-tasks': (_, { planId, parentId }) =>
    planId && parentId && addressOf('sheet-tasks', { pl: planId, st: parentId }),
  favorite: () => addressOf('favorite'),
  'edit-task': (id) => addressOf('edit-task', { 'task-id': id }),
  'project-psd': (id) => addressOf('project-psd', { pj: id }),
  'msp-task-tasks': (id) => addressOf('msp-task-tasks', { 'msp-task-id': id }),
  checklists: () => addressOf('checklist-types'),
  'checklist-tasks': () => addressOf('checklist-types'),
} satisfies Partial<Record<PageId | 'checklists' | 'checklist-tasks', FindAddress>>;

/** Remembers where a page was opened from, as given by the "back-page" and "back-id" arguments of its address. */
export class BackPageClass {
  readonly DEFAULT_BACK_PATH = addressOf('dashboard-projects');
  private backPage: string | undefined;
  private backId: string | undefined;

  constructor(
    readonly name: string,
    private readonly route: Pick<typeof RouteCommander, 'getKey'> = RouteCommander,
    private readonly getLastPage = PageCatcher.getLastPage,
    private readonly pages: Pick<typeof PageInstanceStorage, 'getPageById'> = PageInstanceStorage,
  ) {}

  /** Reads the back arguments from the address, unless the user comes from an `ignored` or auxiliary page. */
  setBacks(ignored: readonly PageId[] = []): void {
    const last = this.getLastPage();
    if (last && this.pages.getPageById(last) && [...AUXILIARY_PAGES, ...ignored].includes(last)) return;
    this.backPage = this.route.getKey('back-page');
    this.backId = this.route.getKey('back-id');
  }

  getBackPath(key = 'pj'): string {
    const { backPage = '', backId } = this;
    return backId ? `${backPage}/${key}=${backId}` : backPage;
  }

  getBackId(): string | undefined {
    return this.backId;
  }

  getBackPage(): string | undefined {
    return this.backPage;
  }

  /** Returns the address to go back to from `item`, or '' if it is unknown. Clears the remembered back arguments. */
  getBackPathByItem(item?: BackItem | null): string {
    const { backPage = '', backId } = this;
    this.backPage = this.backId = undefined;
    if (!item) return '';
    const id = backId ?? item.projectId ?? '';
    return BY_PAGE[backPage]?.(id, item) || this.getParentPath(item, backId);
  }

  private getParentPath({ type, parentType, parentId, planId }: BackItem, backId?: string): string {
    if (type !== ObjectType.TASK) return '';
    if (parentType === ObjectType.PROJECT) return addressOf('project-remarks', { pj: backId ?? parentId });
    if (parentType !== ObjectType.SHEET || !parentId) return '';
    const [plan, sheet] = [this.route.getKey('plfrom'), this.route.getKey('stfrom')];
    return addressOf('editor', plan && sheet ? { pl: plan, st: sheet } : { pl: planId, st: parentId });
  }
}
