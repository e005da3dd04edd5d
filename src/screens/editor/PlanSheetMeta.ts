import { Broadcast } from '~/kernel/base/Broadcast';
import { onEvents } from '~/kernel/base/onEvents';
import { isCopyCurrent } from '~/kernel/ports/isCopyCurrent';
import { NaturalSort } from '~/kernel/text/NaturalSort';
import { latestOnly } from '~/kernel/values/latestOnly';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { translate } from '~/i18n/translate';
import { logFailure } from '~/server/rest/failures/logFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { FieldSpecification } from '~/data/core/specification/FieldSpecification';
import { Operators } from '~/data/core/specification/Operators';
import { Sort } from '~/data/core/specification/Sort';
import { SpecificationUtils } from '~/data/core/specification/SpecificationUtils';
import { Acl } from '~/access/Acl';
import { ApplicationState } from '~/access/ApplicationState';
import type { Plan } from '~/entities/plan/Plan';
import type { Sheet } from '~/entities/sheet/Sheet';
import { SheetCollection } from '~/offline-store/collections/SheetCollection';
import { ProjectsCollection } from '~/offline-store/project-tree/ProjectsCollection';
import { CmdSyncClass } from '~/offline-store/stream/CmdSyncClass';
import { awaitRights } from '~/page-framework/project/awaitRights';
import { SheetEvents } from '~/vocabulary/events/entities/SheetEvents';
import { PlanLoaderEvents } from '~/vocabulary/events/plans/PlanLoaderEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { isItemChanges } from '~/vocabulary/payloads';
import { PolicyType } from '~/vocabulary/PolicyType';
import { EditorState } from './EditorState';
import { Viewer } from './Viewer';
import { ViewerToolsAclUpdate } from './ViewerToolsAclUpdate';

/** A reason that the user is told. Its message is a key. */
class LoadFailure extends Error {}

const queryOf = <Type extends 'plan' | 'sheet'>(type: Type) => DomainContextProvider.queryByType(type);

/** The answer may be older than what the store hears of the sheets meanwhile. */
async function withNews(read: Promise<readonly Sheet[]>): Promise<Sheet[]> {
  const changed = new Set<string>();
  const release = onEvents(SheetEvents.onUpdated, (update) => {
    if (!isItemChanges(update)) for (const id of Object.keys(update ?? {})) changed.add(id);
  });
  const sheets = [...(await read.finally(release))];
  for (const sheet of sheets.filter(({ id }) => changed.has(id))) {
    const { name, options } = (SheetCollection.getItemById(sheet.id) ?? {}) as Partial<Sheet>;
    EntityMapper.updateFields(sheet, { name, options });
  }
  return sheets;
}

/** Loads a plan and one of its sheets into the editor, and announces each step. */
export class PlanSheetMetaClass {
  private readonly loads = latestOnly();
  private readonly planLog = new CmdSyncClass('plan', { max: 10 });
  private readonly sheetLog = new CmdSyncClass('sheet', { max: 20 });

  /** Without a sheet id, the plan's first sheet is opened. `onSheetChosen` is told which. */
  loadPlan(planId: string, sheetId: string | undefined, onSheetChosen: (sheetId: string) => void): void {
    this.report('editor.loadingPlanStruct', 0);
    this.stopLoad();
    this.cleanMetaCaches();
    Viewer.preload();
    void this.run(planId, sheetId, onSheetChosen);
  }

  /**
   * Reads the open plan again, and keeps its drawing. Returns false if the sheet has to be loaded anew, since it has
   * another drawing by now, or is not complete yet.
   */
  async refreshPlan(): Promise<boolean> {
    const [planId, sheet] = [EditorState.getCurrentPlanId(), EditorState.getCurrentSheet()];
    if (!planId || !sheet || !Viewer.isComplete()) return false;
    const isCurrent = this.loads.next();
    const plan = await queryOf(ObjectType.PLAN).getById(planId);
    if (!isCurrent()) return true;
    if (!plan || !Acl.hasAccessByEntity(PolicyType.plan_read, plan)) return false;
    const sheets = await this.readSheets(plan);
    if (!isCurrent()) return true;
    const listed = sheets.find(({ id }) => id === sheet.id);
    // A phone hears that the plan was moved before it has the sheets at their new place. Their load is another reason
    // to refresh.
    if (!listed && !isCopyCurrent()) return true;
    if (!listed || listed.urlConverted !== sheet.urlConverted) return false;
    EditorState.setPlan(plan);
    this.takeSheets(sheets);
    if (listed.ancestry !== sheet.ancestry) {
      // Changes the open sheet itself, since what the user is placing on it is stored below its path.
      sheet.ancestry = listed.ancestry;
      Viewer.moveSheet(sheet);
    }
    return true;
  }

  /** Ends the load. Answers that arrive later have no effect. */
  stopLoad(): void {
    this.loads.drop();
    Viewer.stopEngine();
  }

  cleanMetaCaches(): void {
    EditorState.clean();
  }

  /** Reads the sheets that the older store lacks into it, and leaves out those that cannot be read. */
  async loadSheetsByIds(ids: readonly string[], done: () => void): Promise<void> {
    for (const id of ids) {
      if (SheetCollection.getItemById(id)?.name) continue;
      try {
        const sheet = await queryOf(ObjectType.SHEET).getById(id);
        if (sheet) SheetCollection.pushNewItem(EntityMapper.toPlainObject(sheet));
      } catch (failure) {
        logFailure('a sheet could not be read', failure);
      }
    }
    done();
  }

  /** What has been received of the log of the open plan, or of its sheet. */
  _getSyncerInfo(kind: string): { lastId: string | undefined; lenCmds: number } {
    const log = kind === 'sheet' ? this.sheetLog : this.planLog;
    return { lastId: log.getLastCmdId(), lenCmds: log.getLenOfCmds() };
  }

  private async run(planId: string, sheetId: string | undefined, onSheetChosen: (id: string) => void): Promise<void> {
    const isCurrent = this.loads.next();
    try {
      await awaitRights();
      if (!isCurrent()) return;
      const plan = await queryOf(ObjectType.PLAN).getById(planId);
      if (!isCurrent()) return;
      if (!plan) throw new LoadFailure('plan-loader.no-plan-data');
      if (!Acl.hasAccessByEntity(PolicyType.plan_read, plan)) throw new LoadFailure('plan-loader.no-access');
      this.takePlan(plan);
      const sheets = await this.readSheets(plan);
      if (!isCurrent()) return;
      const chosen = this.chooseSheet(sheets, sheetId);
      onSheetChosen(chosen.id);
      const read = queryOf(ObjectType.SHEET).getById(chosen.id);
      const [sheet] = await withNews(read.then((found) => (found ? [found] : [])));
      if (!isCurrent()) return;
      if (!sheet) throw new LoadFailure('plan-loader.no-sheet-data');
      this.openSheet(sheet);
    } catch (failure) {
      if (isCurrent()) this.fail(failure instanceof LoadFailure ? failure.message : failure);
    }
  }

  private takePlan(plan: Plan): void {
    EditorState.setPlan(plan);
    if (!ApplicationState.getCurrentProjectId()) ApplicationState.setParentsByPath(plan.ancestry ?? '/');
  }

  private async readSheets(plan: Plan): Promise<Sheet[]> {
    const query = queryOf(ObjectType.SHEET);
    const path = PathUtils.getEntityPath(plan);
    let sheets = await withNews(query.getWhere(SpecificationUtils.findByAncestry(path)));
    if (!sheets.length && !isCopyCurrent()) {
      // The phone is taking over a move of the plan, or was killed in the middle of that. One of the plan and its
      // sheets may still have the former place, and the other the new one.
      const ofPlan = new FieldSpecification('ancestry', Operators.CONTAINS, `/${plan.id}:`);
      // Sorted lists are read from the phone's copy. The server has nothing at the former place.
      sheets = await withNews(query.getWhere(ofPlan, { sort: Sort.asc('position') }));
    }
    NaturalSort(sheets, 'position');
    return sheets;
  }

  private takeSheets(sheets: Sheet[]): void {
    EditorState.setSheets(sheets);
    ViewerToolsAclUpdate();
    Broadcast.trig(PlanLoaderEvents.onPlanLoaded);
    // What a phone's copy has may be older than the store while the copy is being read anew.
    const isNews = ({ id }: Sheet) => isCopyCurrent() || !SheetCollection.getItemById(id)?.name;
    // The store may know better where the plan lies. All that lies on a sheet would follow it to the plan's former
    // place.
    const plan = ProjectsCollection.getItemById(EditorState.getCurrentPlanId());
    const place = plan && { ancestry: PathUtils.getEntityPath(plan) };
    SheetCollection.pushNewItems(
      sheets.filter(isNews).map((sheet) => ({ ...EntityMapper.toPlainObject(sheet), ...place })),
    );
  }

  private chooseSheet(sheets: Sheet[], sheetId: string | undefined): Sheet {
    this.takeSheets(sheets);
    const chosen = sheetId ? sheets.find(({ id }) => id === sheetId) : sheets[0];
    if (!chosen) throw new LoadFailure('plan-loader.no-sheet');
    return chosen;
  }

  private openSheet(sheet: Sheet): void {
    EditorState.setSheet(sheet);
    Broadcast.trig(PlanLoaderEvents.onSheetMetaLoaded, sheet.id);
    Viewer.startEngine(
      sheet,
      {
        onProgress: (percent) => this.report('viewer.loaded', Math.floor(percent)),
        onFiguresAdded: () => {
          this.report('viewer.state.drawing', 100);
          Broadcast.trig(PlanLoaderEvents.onSheetFiguresAdded);
        },
        onDone: () => Broadcast.trig(PlanLoaderEvents.onSheetFinish),
        onError: (failure) => this.fail(failure),
      },
      { initFigures: true },
    );
  }

  private report(captionKey: string, percent: number): void {
    Broadcast.trig(PlanLoaderEvents.onSheetLoadProgress, translate.getTranslate(captionKey), percent);
  }

  private fail(failure: unknown): void {
    this.stopLoad();
    Broadcast.trig(PlanLoaderEvents.onLoadError, failure);
  }
}

export const PlanSheetMeta = new PlanSheetMetaClass();
