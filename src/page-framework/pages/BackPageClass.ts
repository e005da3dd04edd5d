import { ObjectType } from '~/vocabulary/ObjectType';
import { RouteCommander } from '../router/RouteCommander';
import { PageCatcher } from './PageCatcher';
import { PageInstanceStorage } from './PageInstanceStorage';

/** What an address to return to is made of. */
export interface BackItem {
  projectId?: string;
  planId?: string;
  parentId?: string;
  type?: string;
  parentType?: string;
}

/** Leave no trace: whoever opened them is still the page to return to. */
const AUXILIARY_PAGES = ['plan-options', 'show-task-attach-preview', 'camera', 'select-date'];

const BY_PAGE: Readonly<Record<string, (id: string, item: BackItem) => string | false | undefined>> = {
  'project-remarks': (id) => `/project-remarks/pj=${id}`,
  'sheet-tasks': (_, { planId, parentId }) => planId && parentId && `/sheet-tasks/pl=${planId}/st=${parentId}`,
  favorite: () => '/favorite',
  'edit-task': (id) => `/edit-task/task-id=${id}`,
  'project-psd': (id) => `/project-psd/pj=${id}`,
  'msp-task-tasks': (id) => `/msp-task-tasks/msp-task-id=${id}`,
  checklists: (id) => `/checklists/checklist/${id}/items`,
  'checklist-tasks': (id) => `/checklists/items/${id}/tasks`,
};

/** Knows the address from which a page was opened, as its own address tells it. */
export class BackPageClass {
  readonly DEFAULT_BACK_PATH = '/dashboard-projects';
  private backPage: string | undefined;
  private backId: string | undefined;

  constructor(
    readonly name: string,
    private readonly route: Pick<typeof RouteCommander, 'getKey'> = RouteCommander,
    private readonly getLastPage = PageCatcher.getLastPage,
    private readonly pages: Pick<typeof PageInstanceStorage, 'getPageById'> = PageInstanceStorage,
  ) {}

  /** Reads the address anew, unless the user has only been on one of these pages or on an auxiliary one. */
  setBacks(ignored: readonly string[] = []): void {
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

  /** Where to go after work on an item; empty when nothing is known. */
  getBackPathByItem(item?: BackItem | null): string {
    const { backPage = '', backId } = this;
    this.backPage = this.backId = undefined;
    if (!item) return '';
    const id = backId ?? item.projectId ?? '';
    return BY_PAGE[backPage]?.(id, item) || this.getParentPath(item, backId);
  }

  private getParentPath({ type, parentType, parentId, planId }: BackItem, backId?: string): string {
    if (type !== ObjectType.TASK) return '';
    if (parentType === ObjectType.PROJECT) return `/project-remarks/pj=${backId ?? parentId}`;
    if (parentType !== ObjectType.SHEET || !parentId) return '';
    const [plan, sheet] = [this.route.getKey('plfrom'), this.route.getKey('stfrom')];
    return plan && sheet ? `/editor/pl=${plan}/st=${sheet}` : `/editor/pl=${planId}/st=${parentId}`;
  }
}
