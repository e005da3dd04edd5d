/*
 * Reads the annotations stored below a sheet's path, draws them, and then carries changes both
 * ways: engine events go to the annotation controller, and broadcasts come back as figures. open()
 * starts the read, but its results gather in `waiting` until place() draws them together; after
 * that show() draws at once. Engine events are skipped while `figures.isOwnChange` is set, or a
 * figure drawn from the store would be stored again. Methods that wait for an answer take
 * `isCurrent` beforehand and ask it afterwards, because another sheet may be open by then.
 */
import { Broadcast } from '~/kernel/base/Broadcast';
import { clone } from '~/kernel/values/objects/clone';
import { latestOnly } from '~/kernel/values/latestOnly';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { Engine } from '~/drawing-core/engine/Engine';
import { EngineEvents } from '~/drawing-core/engine/EngineEvents';
import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import type { PartData } from '~/drawing-core/parts/FigureData';
import { ANNOTATION_CONST } from '~/entities/annotation/ANNOTATION_CONST';
import type { AnnotationContent } from '~/entities/annotation/AnnotationContent';
import type { Sheet } from '~/entities/sheet/Sheet';
import { AnnotationEvents } from '~/vocabulary/events/entities/AnnotationEvents';
import { SyncServiceEvents } from '~/vocabulary/events/SyncServiceEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { type ChangesOrIds, isItemChanges } from '~/vocabulary/payloads';
import { SheetFigures } from '../SheetFigures';
import type { SheetGaps, SheetPart } from '../SheetGaps';

/** An annotation as far as a sheet needs it. An event may lack some of the fields. */
interface Stored {
  id: string;
  ancestry?: string;
  content?: Partial<AnnotationContent> | null;
  owner?: string | null;
}

const NAMESPACE = '.sheet-annotations';
const { addedNewElement, removedElements } = EngineEvents.elements;

const getDrawn = (parts: readonly BasePartClass[]) =>
  parts.map((part) => part.data() as AnnotationContent & PartData).filter(({ type }) => type === ANNOTATION_CONST.TYPE);

const query = () => DomainContextProvider.queryByType(ObjectType.ANNOTATION);
const controller = () => DomainContextProvider.controllerByType(ObjectType.ANNOTATION);

/** Keeps the annotations on the open sheet and the stored ones equal, in both directions. */
export class SheetAnnotationsClass implements SheetPart {
  /**
   * open() takes a new check from here and close() drops it, so work begun for an earlier sheet
   * finds its own `isCurrent` false.
   */
  private readonly runs = latestOnly();
  private isCurrent = () => false;
  private engine?: Engine;
  private figures?: SheetFigures;
  private gaps?: SheetGaps;
  private path = '';
  private sheetId = '';
  private reading = Promise.resolve();
  /** What is to be placed. Undefined once it is: from then on, changes go to the sheet at once. */
  private waiting?: Map<string, PartData>;
  /** Removed by others while the list was being read. */
  private readonly gone = new Set<string>();

  open(engine: Engine, sheet: Sheet, gaps: SheetGaps): void {
    this.close();
    this.isCurrent = this.runs.next();
    this.engine = engine;
    this.figures = new SheetFigures(engine);
    this.gaps = gaps;
    this.sheetId = sheet.id;
    this.path = PathUtils.getEntityPath(sheet);
    this.waiting = new Map();
    // Has to come after the path, `isCurrent` and `waiting` are set: read() uses the first two at
    // once, and without the map show() would draw before place() is called.
    this.reading = this.read();
    engine.bus.on(addedNewElement, NAMESPACE, (parts) => void this.store(parts));
    engine.bus.on(removedElements, NAMESPACE, (parts) => void this.remove(parts));
    Broadcast.on(AnnotationEvents.onUpdated, NAMESPACE, (update) => void this.onUpdated(update));
    Broadcast.on(AnnotationEvents.onDeleted, NAMESPACE, (ids) => this.onDeleted(Object.keys(ids)));
    Broadcast.on(SyncServiceEvents.parentWasMoved, NAMESPACE, (types) => {
      if (types.includes(ObjectType.ANNOTATION)) gaps.readSoon(this);
    });
    this.stopListening = () => {
      engine.bus.off(NAMESPACE);
      Broadcast.off(NAMESPACE);
    };
  }

  async place(): Promise<void> {
    const { isCurrent, reading } = this;
    await reading;
    // A refill may have begun a later read meanwhile, and its own place() call does the work then.
    // If two calls waited for the same read, the second finds `waiting` already empty of purpose
    // and stops.
    if (!isCurrent() || reading !== this.reading || !this.waiting) return;
    this.add([...this.waiting.values()]);
    this.waiting = undefined;
    this.gone.clear();
  }

  async refill(): Promise<void> {
    // Keeps a map that has not been placed yet, with what events have put into it. Setting it
    // again after a placing also makes onDeleted() remember ids while the new list is on its way.
    this.waiting ??= new Map();
    this.reading = this.read();
    await this.place();
  }

  /** The plan, and all on it, lies below another path now. */
  move(path: string): void {
    // show() compares with this path, so from now on a record that still carries the old ancestry
    // is passed over.
    this.path = path;
    this.engine!.api.processDynamicElements((part) => {
      for (const figure of getDrawn([part])) figure.ancestry = path;
    });
  }

  close(): void {
    this.runs.drop();
    this.gone.clear();
    this.stopListening();
  }

  /**
   * Does nothing until open() replaces it, so the close() at the start of the first open() has
   * nothing to undo.
   */
  private stopListening = () => {};

  /**
   * A failure is reported and not thrown on, so place() still goes ahead and draws what events
   * have gathered meanwhile.
   */
  private async read(): Promise<void> {
    const { isCurrent } = this;
    try {
      const stored = await query().getSelectionByAncestry(this.path).limit().getItems();
      if (isCurrent()) stored.forEach((annotation) => this.show(annotation));
    } catch (failure) {
      if (isCurrent()) this.gaps!.report(this, failure);
    }
  }

  private show({ id, ancestry, content, owner }: Stored): void {
    // The broadcasts are not limited to this sheet, hence the check of the path. `gone` guards
    // against an older list: if "a" is deleted during the read and the list still holds it, it is
    // not drawn again.
    if (!content?.name || ancestry !== this.path || this.gone.has(id)) return;
    // The id and ancestry follow the content, so they win over fields of the same name in it.
    const figure = { ...clone(content), id, ancestry, isOwn: CurrentUser.itsMe(owner ?? undefined) } as PartData;
    if (this.waiting) this.waiting.set(id, figure);
    else this.add([figure]);
  }

  /** What is new stays hidden with its layer. Only what the user draws himself is shown, or he would draw it again. */
  private add(annotations: readonly PartData[]): void {
    const { api, layers } = this.engine!;
    // Has to be asked before the figures are added, as afterwards none of them would count as new.
    const fresh = annotations.filter(({ id }) => !api.getElementById(id!));
    this.figures!.add(annotations);
    if (!fresh.length || layers.isLayerVisible(ANNOTATION_CONST.TYPE, ANNOTATION_CONST.TYPE)) return;
    for (const { id } of fresh) api.getElementById(id!)?.propVisible(false);
  }

  /** Stores what the user has drawn. If that fails, it leaves the sheet again: it would be gone after a reload. */
  private async store(parts: readonly BasePartClass[]): Promise<void> {
    // Taken before the first wait: by the time an answer comes, the fields may belong to another
    // sheet, but the annotation still has to go to the one it was drawn on.
    const { isCurrent, sheetId, figures } = this;
    if (figures!.isOwnChange) return;
    for (const drawn of getDrawn(parts)) {
      // Copied before `isOwn` is set, so that this mark stays on the sheet and is not sent along
      // to the controller.
      const content = clone(drawn);
      // Whoever has drawn it may remove it, even if he may not remove those of others.
      Object.assign(drawn, { isOwn: true });
      const isStored = await controller().addAnnotation(content, sheetId);
      if (!isStored && isCurrent()) figures!.remove([drawn.id!]);
    }
  }

  private async remove(parts: readonly BasePartClass[]): Promise<void> {
    const { isCurrent, figures } = this;
    // The data are copied before the wait, because they are needed to draw the annotations again
    // if the removal is refused.
    const removed = figures!.isOwnChange ? [] : getDrawn(parts).map((figure) => clone(figure));
    if (!removed.length) return;
    const isDone = await controller().removeAnnotation(removed.map(({ id }) => id!));
    if (!isDone && isCurrent()) figures!.add(removed);
  }

  private async onUpdated(update: ChangesOrIds<'annotation'>): Promise<void> {
    const { isCurrent } = this;
    // An event with both ancestry and content can be shown without a read. Otherwise the ids are
    // looked up: a change of "a" alone gives ["a"], a map with the keys a and b gives both, and an
    // empty update gives [].
    if (isItemChanges(update) && update.ancestry && update.content) return this.show(update);
    const ids = isItemChanges(update) ? [update.id] : Object.keys(update ?? {});
    try {
      const stored = await query().getByIds(ids);
      if (isCurrent()) stored.forEach((annotation) => this.show(annotation));
    } catch (failure) {
      if (isCurrent()) this.gaps!.report(this, failure);
    }
  }

  private onDeleted(ids: readonly string[]): void {
    this.figures!.remove(ids);
    // Once the list is placed, there is no pending read that could bring a deleted annotation
    // back, so its id need not be remembered.
    if (!this.waiting) return;
    for (const id of ids) {
      this.gone.add(id);
      this.waiting.delete(id);
    }
  }
}

export const SheetAnnotations = new SheetAnnotationsClass();
