import { escapeHtml } from '~/kernel/text/escapeHtml';
import { toComparable } from '~/kernel/text/ObjectSearch';
import { latestOnly } from '~/kernel/values/latestOnly';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { PlanStatus } from '~/entities/plan/PlanStatus';
import { describePlace } from '~/page-framework/project/describePlace';
import type { ListTabParams } from '~/page-framework/project/ListTabParams';
import { loadDescendants } from '~/page-framework/project/loadDescendants';
import { ProjectListTabClass } from '~/page-framework/project/ProjectListTabClass';
import type { TreeItem } from '~/page-framework/project/TreeItem';
import { ObjectType } from '~/vocabulary/ObjectType';
import { type DocumentItem, type DocumentRow, toDocumentRow } from '../../projects/documentation/toDocumentRow';
import { EditorHelper } from '../EditorHelper';
import { arrangePlans } from './arrangePlans';

const FIRST_ROWS = 30;

/** On the plan of a site, each building may have a "Section A" with the same plans. */
function toRow(item: DocumentItem) {
  const row = toDocumentRow(item);
  const place = item.type === ObjectType.PROJECT && describePlace(item.id, EditorHelper.getProjectData().projectId);
  return place ? { ...row, escapedName: escapeHtml(place) } : row;
}

/** The plans of a project and of the projects below it, to choose one from. */
export class PsdListClass extends ProjectListTabClass<DocumentItem, DocumentRow> {
  private readonly fillings = latestOnly();

  override defineParams(params: ListTabParams<DocumentItem, DocumentRow>): ListTabParams<DocumentItem, DocumentRow> {
    return {
      search: true,
      controlPanel: false,
      loadsItself: true,
      listMax: FIRST_ROWS,
      overflow: true,
      onLoaded: (project) => void this.fill(project),
      ...params,
    };
  }

  override getProjectToLoadId(): string | undefined {
    return EditorHelper.getProjectData().projectId;
  }

  override createScopeItem(item: DocumentItem): DocumentRow {
    return { ...toRow(item), isSelected: false };
  }

  /** Rows are reused for other items, so all their fields are set again. */
  override isItemsEqual(): boolean {
    return false;
  }

  override updateScopeItem(row: DocumentRow, item: DocumentItem): void {
    Object.assign(row, toRow(item));
  }

  override onRouteChanged(): void {
    super.onRouteChanged();
    void this.updateList();
  }

  override onHide(): void {
    super.onHide();
    this.fillings.drop();
    this.updateScopeItems([]);
  }

  private async fill(project: TreeItem | undefined): Promise<void> {
    const isNewest = this.fillings.next();
    const searchValue = this.getSearchValue();
    const { folderId } = EditorHelper.getProjectData();
    const { planId } = EditorHelper.getFilters();
    if (!project) return this.updateScopeItems([]);
    let isLoaded = false;
    await loadDescendants({
      types: { project: true, folder: true, plan: true },
      ancestry: PathUtils.getEntityPath(project),
      onLoaded: (items) => {
        isLoaded = true;
        if (!isNewest() || !this.shown) return;
        const isOffered = ({ id, type, status }: DocumentItem) =>
          type !== ObjectType.PLAN || (status === PlanStatus.NORMAL && id !== planId);
        const text = toComparable(searchValue);
        const found = (items as DocumentItem[]).filter(isOffered);
        const [projects, documents] = [
          [project as DocumentItem, ...found.filter(({ type }) => type === ObjectType.PROJECT)],
          found.filter(({ type, name }) => type !== ObjectType.PROJECT && toComparable(name ?? '').includes(text)),
        ];
        this.updateScopeItems(arrangePlans(projects, documents, { folderId, isSearching: Boolean(text) }));
      },
    });
    if (isLoaded || !isNewest()) return;
    this.updateScopeItems([]);
    this.content?.addClass('has-load-failed');
  }
}
