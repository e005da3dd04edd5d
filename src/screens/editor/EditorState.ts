/*
 * Keeps the open plan, sheet and list of sheets in one shared instance, from which `EditorStory`
 * and its tests read. The setters store the very object they get, without a copy or an event, so a
 * later change to its fields shows to every holder.
 */
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import type { Plan } from '~/entities/plan/Plan';
import type { Sheet } from '~/entities/sheet/Sheet';

/** The plan and the sheet that are open in the plan editor. */
export class EditorStateClass {
  private plan?: Plan;
  private sheet?: Sheet;
  private sheets?: readonly Sheet[];

  getCurrentPlan = (): Plan | undefined => this.plan;
  getCurrentSheet = (): Sheet | undefined => this.sheet;
  /** In the order of the plan's pages. */
  getCurrentSheets = (): readonly Sheet[] | undefined => this.sheets;
  getCurrentPlanId = (): string | undefined => this.plan?.id;
  getCurrentSheetId = (): string | undefined => this.sheet?.id;
  getCurrentSheetPath = (): string => PathUtils.getEntityPath(this.sheet);

  setPlan(plan?: Plan): void {
    this.plan = plan;
  }

  setSheet(sheet?: Sheet): void {
    this.sheet = sheet;
  }

  setSheets(sheets?: readonly Sheet[]): void {
    this.sheets = sheets;
  }

  clean(): void {
    // The list goes too, so `EditorStory` takes it beforehand when it is to outlive a failed load.
    this.plan = this.sheet = this.sheets = undefined;
  }
}

export const EditorState = new EditorStateClass();
