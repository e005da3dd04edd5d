/*
 * Lets the user rename a plan and its open sheet, and set that sheet's two units and its scale. On
 * opening, and whenever sheet data arrives while the popup is shown, fill copies the stored values
 * into both scope, which the template is bound to, and found, which stays as it was read. An edit
 * is the difference between the two, so getEdits needs found to match what was last filled in.
 * When the editor stops, edits move to typed, and the next fill puts them back if the same sheet
 * returns. Done checks the scale, starts save and leaves the popup, and save sends each changed
 * part separately.
 */
import isEqual from 'fast-deep-equal';
import { Broadcast } from '~/kernel/base/Broadcast';
import { notify } from '~/kernel/ports/notify';
import { showFailure } from '~/server/rest/failures/showFailure';
import { translate } from '~/i18n/translate';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import { Acl } from '~/access/Acl';
import { Notify } from '~/components/notices/Notify';
import { onTap } from '~/page-framework/dom/onTap';
import type { Elements } from '~/page-framework/dom/dom';
import { kvclick } from '~/page-framework/dom/kvclick';
import type { ScopeWatcher } from '~/page-framework/dom/ScopeWatcher';
import { watchScope } from '~/page-framework/dom/watchScope';
import { BackClick } from '~/page-framework/pages/BackClick';
import { BasePopupPageClass } from '~/page-framework/pages/BasePopupPageClass';
import { ProjectHelper } from '~/page-framework/project/ProjectHelper';
import { PlanEditorEvents } from '~/vocabulary/events/plans/PlanEditorEvents';
import { PlanLoaderEvents } from '~/vocabulary/events/plans/PlanLoaderEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { PolicyType } from '~/vocabulary/PolicyType';
import { EditorState } from '../EditorState';
import { storeSheetOptions } from './storeSheetOptions';
import { toScale } from './toScale';
import { toUnit, UNITS } from './toUnit';

/**
 * These names also arrive as the data-action of the unit buttons, so the template has to use them
 * unchanged.
 */
type UnitField = 'displayUnits' | 'planUnits';
/**
 * All values are texts, the scale too, because they are compared with what stands in the input
 * fields. save turns the scale into a number.
 */
type Values = Record<UnitField | 'planName' | 'sheetName' | 'scale', string>;

const textOf = (unit: string) => translate.getTranslate(`units.${unit}`);

/** The names of the plan and the sheet, and the sheet's units and scale. */
export class PlanOptionsPopupClass extends BasePopupPageClass {
  private readonly scope = {
    units: [] as { active: boolean; value: string; text: string }[],
    planName: '',
    sheetName: '',
    showSheet: true,
    displayUnits: 'mm',
    displayUnitsView: '',
    planUnits: 'mm',
    planUnitsView: '',
    scale: '1',
    errorMsg: '',
    state: 'loading',
    planPath: '',
  };
  /** What the user found in the fields. */
  private found: Partial<Values> = {};
  /** What he has typed for this sheet, while it is being loaded again. */
  private typed: Partial<Values> = {};
  /**
   * The sheet that the fields were last filled from. fill compares it with the open sheet to
   * decide whether earlier input still applies.
   */
  private sheetId?: string;
  private binding?: ScopeWatcher;
  /**
   * Stays false until the check begun in onShow answers, so rights that depend on ownership may
   * appear a moment after the popup.
   */
  private isOwn = false;
  /**
   * The field that the pane of units is open for: set by chooseUnit, read by takeUnit.
   */
  private chosenField: UnitField = 'displayUnits';

  constructor() {
    super({
      id: 'plan-options',
      key: 'plan-options',
      viewId: 'editor/plan-options',
      weight: 25,
      parentPageId: 'editor',
      closeByClick: false,
      overflow: true,
      fixAsChild: true,
    });
    // The handler is registered once for the popup object and not per opening, hence the test that
    // the popup is shown.
    Broadcast.on(PlanLoaderEvents.onSheetMetaLoaded, () => {
      if (this.shown) this.fill();
    });
    Broadcast.on(PlanEditorEvents.onStop, () => {
      // Collected before found is emptied, because getEdits walks the keys of found. Merging into
      // typed, instead of replacing it, keeps the input when a second stop comes before the sheet
      // has loaded: getEdits then returns nothing.
      Object.assign(this.typed, this.getEdits());
      this.found = {};
      // With found empty, the blanked names do not count as edits.
      Object.assign(this.scope, { planName: '', sheetName: '', planPath: '', state: 'loading' });
    });
  }

  override prepareDomContent(content: Elements): void {
    this.scope.units = UNITS.map((value) => ({ active: false, value, text: textOf(value) }));
    this.binding?.destroy();
    this.binding = watchScope(content, this.scope);
    for (const button of ['btn-cancel', 'btn-close']) onTap(content, button, () => this.leave());
    onTap(content, 'back-action', () => this.showPane('options'));
    onTap(content, 'btn-done', () => {
      // A new version of the plan is being loaded. What was typed returns with it.
      if (this.scope.state === 'loading') return;
      // The scale is absent here unless it was changed, so an untouched one is not checked. A
      // typed "1:100" gives no number: the notice appears and the popup stays open with the input
      // intact.
      const { scale } = this.getEdits();
      if (scale !== undefined && toScale(scale) === undefined)
        return notify('error', 'editor.options.enterNumber', { about: 'scale' });
      // save runs up to its first await before leave is called, so it has already gathered the
      // edits from scope when the popup closes.
      void this.save();
      this.leave();
    });
    onTap(content, 'tr-button', (hit) => this.chooseUnit(hit.attr('data-action') as UnitField));
    onTap(content.find('.pane-units'), 'item', (hit) => this.takeUnit(hit.attr('data-value')!));
  }

  override onShow(): void {
    // The popup may have been closed while the units were showing.
    this.showPane('options');
    // Both are emptied before fill, otherwise input that was cancelled last time would be taken
    // for edits and shown again.
    this.typed = {};
    this.found = {};
    this.fill();
    const plan = EditorState.getCurrentPlan();
    void EntityUtils.isOwn(plan).then((isOwn) => {
      this.isOwn = isOwn;
      // The answer may come after the popup was closed or another plan was opened, and the fields
      // are then left alone.
      if (this.shown && plan === EditorState.getCurrentPlan()) this.showRights();
    });
  }

  override onHide(): void {
    Notify.close('scale');
  }

  private canEdit(): boolean {
    const plan = EditorState.getCurrentPlan();
    return Boolean(plan) && Acl.hasAccessByEntity(PolicyType.plan_update, plan, { isOwn: this.isOwn });
  }

  private leave(): void {
    BackClick.backPopupPage('plan-options');
  }

  private showPane(pane: 'options' | 'units'): void {
    this.content?.find('.pane-options, .footer-element').toggleClass('tq-hide', pane !== 'options');
    this.content?.find('.pane-units').toggleClass('tq-hide', pane !== 'units');
    this.content?.find('.back-action').toggleClass('modal-header-btn-disabled', pane !== 'units');
  }

  private fill(): void {
    const [plan, sheet] = [EditorState.getCurrentPlan(), EditorState.getCurrentSheet()];
    if (!plan || !sheet) return;
    // Edits still in scope win over those kept in typed. For a different sheet all of them are
    // discarded, the plan's name included.
    const edits = sheet.id === this.sheetId ? { ...this.typed, ...this.getEdits() } : {};
    const { displayUnits, planUnits, scale = 1 } = sheet.options ?? {};
    this.found = {
      planName: plan.name ?? '',
      sheetName: sheet.name ?? '',
      displayUnits: toUnit(displayUnits),
      planUnits: toUnit(planUnits),
      scale: String(scale),
    };
    this.typed = {};
    this.sheetId = sheet.id;
    // The edits are laid over the fresh values while found keeps the fresh ones. If the name was
    // read as "A", the user typed "B" and a colleague's "C" has now loaded, the field shows "B",
    // found holds "C", and "B" still counts as an edit. An untouched field simply shows the new
    // value.
    Object.assign(this.scope, this.found, edits, {
      showSheet: (EditorState.getCurrentSheets()?.length ?? 0) > 1,
      planPath: ProjectHelper.getPathToEl(plan.id),
      state: 'done',
    });
    this.showUnits();
    this.showRights();
  }

  /**
   * Runs after each fill and again when ownership is known, since either can change the result of
   * canEdit.
   */
  private showRights(): void {
    const isFixed = !this.canEdit();
    this.content?.find('input').prop('readOnly', isFixed);
    this.content?.find('.tr-button').prop('disabled', isFixed);
    this.content?.toggleClass('is-read-only', isFixed);
  }

  private showUnits(): void {
    this.scope.displayUnitsView = textOf(this.scope.displayUnits);
    this.scope.planUnitsView = textOf(this.scope.planUnits);
  }

  /**
   * Marks the current unit in the list before the pane opens. The right is checked here as well as
   * on the disabled buttons.
   */
  private chooseUnit(field: UnitField): void {
    if (!this.canEdit()) return;
    kvclick.imPrevent();
    this.chosenField = field;
    for (const unit of this.scope.units) unit.active = unit.value === this.scope[field];
    this.showPane('units');
  }

  /**
   * Changes only scope. The unit is stored when the user presses Done.
   */
  private takeUnit(unit: string): void {
    kvclick.imPrevent();
    this.scope[this.chosenField] = unit;
    this.showUnits();
    this.showPane('options');
  }

  /** Leaves out what the user has not touched: colleagues may have changed it since. */
  private getEdits(): Partial<Values> {
    const names = Object.keys(this.found) as (keyof Values)[];
    const edited = names.filter((name) => this.scope[name] !== this.found[name]);
    return Object.fromEntries(edited.map((name) => [name, this.scope[name]]));
  }

  private async save(): Promise<void> {
    // Held in constants because the requests below take time, and another sheet may be open when
    // they answer.
    const [plan, sheet] = [EditorState.getCurrentPlan(), EditorState.getCurrentSheet()];
    if (!plan || !sheet || !this.canEdit()) return;
    const { planName, sheetName, scale, ...units } = this.getEdits();
    const sheets = DomainContextProvider.controllerByType(ObjectType.SHEET);
    const plans = DomainContextProvider.controllerByType(ObjectType.PLAN);
    const { onSettingsChanged, onPlanNameChanged } = PlanEditorEvents;

    // Skips a name that was not edited, and one that was emptied or consists of spaces.
    if (sheetName?.trim()) {
      await attempt(async () => {
        sheet.name = (await sheets.updateSheetName(sheet.id, sheetName)).name ?? sheetName;
        Broadcast.trig(onSettingsChanged);
        Broadcast.trig(PlanEditorEvents.onSheetNameChanged, { id: sheet.id, name: sheet.name });
      });
    }
    if (planName?.trim()) {
      await attempt(async () => {
        plan.name = (await plans.updatePlan(plan.id, planName)).name ?? planName;
        Broadcast.trig(onPlanNameChanged);
      });
    }
    // Read after the requests for the names, so that options changed in the meantime form the
    // basis.
    const { displayUnits, planUnits } = sheet.options ?? {};
    // Gets the same defaults and unit names that fill showed. A stored "in" becomes "inches" on
    // both sides of the comparison below and so causes no request by itself.
    const former = { scale: 1, ...sheet.options, displayUnits: toUnit(displayUnits), planUnits: toUnit(planUnits) };
    // For a sheet without options and a typed scale of "2", this gives scale 2 with "mm" for both
    // units.
    const options = { ...former, ...units, ...(scale !== undefined && { scale: toScale(scale) }) };
    if (isEqual(options, former)) return;
    await attempt(() => storeSheetOptions(sheet, options));
  }
}

/** Each change is saved for itself, and a refused one leaves the old value in place. */
async function attempt(change: () => Promise<void>): Promise<void> {
  // The failure is shown and not thrown on, so save continues with the next change.
  try {
    await change();
  } catch (failure) {
    showFailure(failure);
  }
}
