/*
 * Lists the sheets placed on the open sheet, with a search by name, a button for each to take it
 * off and a way to add more. Opening the popup starts a load, and changed or deleted relations
 * start another while it is shown. A load reads the relations of the open sheet, then the sheets
 * they point to, and builds the full list in rows. filter derives the visible part in scope.shown
 * from rows and the search text, so it has to run after either changes.
 */
import { followEvents } from '~/kernel/base/followEvents';
import { whileShown } from '~/kernel/base/whileShown';
import { toComparable } from '~/kernel/text/ObjectSearch';
import { latestOnly } from '~/kernel/values/latestOnly';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { showFailure } from '~/server/rest/failures/showFailure';
import { translate } from '~/i18n/translate';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Sheet } from '~/entities/sheet/Sheet';
import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import type { ScopeWatcher } from '~/page-framework/dom/ScopeWatcher';
import { watchScope } from '~/page-framework/dom/watchScope';
import { BasePopupPageClass } from '~/page-framework/pages/BasePopupPageClass';
import { RelationEvents } from '~/vocabulary/events/entities/RelationEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { EditorHelper } from '../EditorHelper';
import { EditorState } from '../EditorState';
import { Viewer } from '../Viewer';

interface SubplanRow {
  /** The id of the relation that links the subplan's sheet to the open one. */
  id: string;
  /**
   * The finished text with the position, which is also what the search looks through.
   */
  name: string;
}

/** The converter gives this name to the sheet of a drawing with one page. */
const ONLY_SHEET = 'First';

/**
 * Builds the text of a row. A sheet named "First" with position 2 in a plan called "Roof" gives
 * "Roof (2)". A sheet that was not found, or has no name, gets the translated substitute, and a
 * position of 0 or none adds no brackets.
 */
async function nameOf(sheet: Sheet | undefined): Promise<string> {
  let name = sheet?.name;
  if (name === ONLY_SHEET) {
    const plan = await DomainContextProvider.queryByType(ObjectType.PLAN).getById(sheet?.parentId);
    name = plan?.name;
  }
  name ||= translate.getTranslate('subplans.empty-subplan-name');
  return sheet?.position ? `${name} (${sheet.position})` : name;
}

/** The sheets of other plans that are placed on the open one. */
export class SubplansPopupClass extends BasePopupPageClass {
  private readonly scope = { shown: [] as SubplanRow[], search: '', isEmpty: false };
  /**
   * Everything loaded, regardless of the search. scope.shown holds the part that matches.
   */
  private rows: readonly SubplanRow[] = [];
  private bindings: readonly ScopeWatcher[] = [];
  /**
   * Several loads can overlap when events follow each other quickly. Each takes its own check from
   * here, and an outdated one must not write its rows.
   */
  private readonly loads = latestOnly();
  private readonly following = whileShown(() => [
    followEvents([RelationEvents.onUpdated, RelationEvents.onDeleted], () => this.load()),
  ]);

  constructor() {
    super({
      id: 'subplans',
      key: 'subplans',
      viewId: 'editor/genplan/subplans',
      weight: 104,
      parentPageId: 'editor',
      closeByClick: true,
      overflow: true,
      fixAsChild: true,
    });
  }

  override prepareDomContent(content: Elements): void {
    for (const binding of this.bindings) binding.destroy();
    // The second watcher filters again when the search text changes. filter writes other fields of
    // scope but not search, so it does not set itself off.
    this.bindings = [watchScope(content, this.scope), watchScope('search', this.scope, () => this.filter())];
    onTap(content, 'btn-close', () => this.closePopup());
    onTap(content, 'tq-addsubplan', () =>
      EditorHelper.navigate('project-plans', {
        pj: PathUtils.getLastIdByType(EditorState.getCurrentPlan()?.ancestry, ObjectType.PROJECT),
      }),
    );
    // The id on the row is that of the relation, so removing it takes the sheet off the open one
    // and does not delete the sheet.
    onTap(content, 'remove', (hit) => void this.remove(hit.closest('.sub-item').attr('data-id')!));
  }

  override onShow(): void {
    Viewer.hideTooltips();
    this.following.onShow();
    this.scope.search = '';
    void this.load();
  }

  override onHide(): void {
    this.following.onHide();
    this.loads.drop();
    // isEmpty goes back to false together with the rows, because an empty list at this point means
    // that nothing is loaded, not that the sheet has no subplans.
    this.rows = this.scope.shown = [];
    this.scope.isEmpty = false;
  }

  private async load(): Promise<void> {
    const isNewest = this.loads.next();
    const sheets = DomainContextProvider.queryByType(ObjectType.SHEET);
    try {
      const general = await sheets.getById(EditorHelper.getFilters().sheetId);
      if (!general || !isNewest()) return;
      const relations = await DomainContextProvider.queryByType(ObjectType.SHEET_RELATION)
        .getSelectionByAncestry(PathUtils.getEntityPath(general))
        .limit()
        .getItems();
      // Looked up by id so that rows keep the order of the relations. A sheet placed twice gets
      // two rows, and a relation whose sheet is not returned still gets one that can be removed.
      const placed = new Map(
        (await sheets.getByIds(relations.map((one) => one.subSheetId!))).map((one) => [one.id, one]),
      );
      const rows = await Promise.all(
        relations.map(async ({ id, subSheetId }) => ({ id, name: await nameOf(placed.get(subSheetId!)) })),
      );
      // Asked again because the names may have needed further reads, during which a newer load can
      // have begun.
      if (!isNewest()) return;
      this.rows = rows;
      this.filter();
    } catch (failure) {
      // A failure of an outdated load is dropped, as its result would have been.
      if (isNewest()) showFailure(failure);
    }
  }

  private filter(): void {
    // An empty search is contained in every name and therefore shows all rows.
    const text = toComparable(this.scope.search.trim());
    this.scope.shown = this.rows.filter(({ name }) => toComparable(name).includes(text));
    this.scope.isEmpty = !this.scope.shown.length;
  }

  /**
   * Leaves rows alone. The list is renewed by the load that follows the event of a deleted
   * relation.
   */
  private async remove(id: string): Promise<void> {
    try {
      await DomainContextProvider.controllerByType(ObjectType.SHEET_RELATION).remove([id]);
    } catch (failure) {
      showFailure(failure);
    }
  }
}
