/*
 * Shows the sheets of one plan and places the tapped one on the sheet that is open in the editor.
 * The rows are not loaded here: setSheetsForPlan has to hand them over before the page is shown,
 * and onHide clears them. Shown without rows, the page goes to the project's plans instead. A tap
 * leads to addSubplan, which asks the rules first and then creates the relation between the two
 * sheets.
 */
import { notify } from '~/kernel/ports/notify';
import { escapeHtml, type EscapedHtml } from '~/kernel/text/escapeHtml';
import { showFailure } from '~/server/rest/failures/showFailure';
import { translate } from '~/i18n/translate';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Plan } from '~/entities/plan/Plan';
import type { Sheet } from '~/entities/sheet/Sheet';
import type { Elements } from '~/page-framework/dom/dom';
import { onTap } from '~/page-framework/dom/onTap';
import type { ScopeWatcher } from '~/page-framework/dom/ScopeWatcher';
import { watchScope } from '~/page-framework/dom/watchScope';
import { MenuHelperClass } from '~/page-framework/header/MenuHelperClass';
import { BasePageClass } from '~/page-framework/pages/BasePageClass';
import { Overflow } from '~/page-framework/pages/Overflow';
import { Route } from '~/page-framework/router/Route';
import { ObjectType } from '~/vocabulary/ObjectType';
import { EditorHelper } from '../EditorHelper';
import { SubplanRules } from './SubplanRules';

/**
 * The name is escaped when the row is made, and its type keeps plain text from being put there by
 * mistake.
 */
interface SheetRow {
  id: string;
  escapedName: EscapedHtml;
}

/** A new subplan covers the whole sheet. */
const WHOLE_SHEET = { top: 0, bottom: 1, left: 0, right: 1 };

/** Sheets without a name are told apart by their number. */
const toRow = ({ id, name }: Sheet, index: number): SheetRow => ({
  id,
  escapedName: escapeHtml(`${name || translate.getTranslate('subplans.empty-sheet-name')} (${index + 1})`),
});

/** The sheets of a chosen plan. A tap places one on the sheet that is open in the editor. */
export class PlanSheetsPageClass extends BasePageClass {
  private readonly header = new MenuHelperClass('select-category');
  private readonly scope = { items: [] as SheetRow[] };
  private title = '';
  private binding?: ScopeWatcher;

  constructor() {
    super({ id: 'plan-sheets', viewId: 'editor/genplan/plan-sheets', weight: 32 });
  }

  /**
   * The number in a row comes from the order of the sheets given here and starts at 1. Named
   * sheets get it too: "Roof" in first place becomes "Roof (1)".
   */
  setSheetsForPlan({ name = '' }: Plan, sheets: readonly Sheet[]): void {
    this.scope.items = sheets.map(toRow);
    this.title = name;
  }

  /**
   * Without a title, or with an empty one, the header gets the key of a general heading.
   */
  updateTitle(title?: string): void {
    this.header.setTitle(title || 'editor.subplans.sheets');
  }

  override prepareDomContent(content: Elements): void {
    // The content can be prepared more than once, and the former watcher must not go on serving
    // the old one.
    this.binding?.destroy();
    this.binding = watchScope(content, this.scope);
    this.header.prepareContent(content, { menuBtn: false, onBackClick: () => Route.back() });
    onTap(content, 'single-sheet-row', (hit) => void this.addSubplan(hit.attr('data-id')!));
  }

  override onShow(): void {
    this.updateTitle(this.title);
    // After a reload of the app nobody has handed over any sheets.
    if (!this.scope.items.length) {
      EditorHelper.navigate('project-plans', { pj: EditorHelper.getProjectData().projectId });
    }
  }

  override onHide(): void {
    // Makes the next showing depend on sheets handed over anew, so those of an earlier plan do not
    // reappear.
    this.scope.items = [];
  }

  /**
   * Takes the id of the tapped sheet. The sheet that receives it comes from the editor's filters,
   * and without one nothing happens.
   */
  async addSubplan(subplanId: string): Promise<void> {
    const { sheetId: genplanId } = EditorHelper.getFilters();
    if (!genplanId) return;
    const cover = Overflow.getScreenInstance();
    // Enabled before the first wait, so the screen is covered during both the check and the
    // request.
    cover.enable();
    try {
      // A refusal by the rules ends here without a relation or the notice of success. The finally
      // block still runs on this return and takes the cover away.
      if (!(await SubplanRules.canAddSubPlan(subplanId, genplanId))) return;
      const relations = DomainContextProvider.controllerByType(ObjectType.SHEET_RELATION);
      await relations.create({ genplanId, subplanId, anchor: WHOLE_SHEET });
      notify('info', 'subplans.successful-add');
    } catch (failure) {
      showFailure(failure);
    } finally {
      cover.disable();
    }
  }
}
