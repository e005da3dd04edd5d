import type { Release } from '~/kernel/base/Release';
import { Broadcast } from '~/kernel/base/Broadcast';
import { onEvents } from '~/kernel/base/onEvents';
import { Helper } from '~/kernel/Helper';
import { LatestByKey } from '~/kernel/values/LatestByKey';
import { latestOnly } from '~/kernel/values/latestOnly';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { RequestUtils } from '~/server/rest/RequestUtils';
import { whileAnswering } from '~/server/session/whileAnswering';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { SpecificationBuilder } from '~/data/core/specification/SpecificationBuilder';
import { WriteOrder } from '~/data/core/WriteOrder';
import type { Engine } from '~/drawing-core/engine/Engine';
import type { BimObject } from '~/entities/bim-object/BimObject';
import type { BimObjectStatus } from '~/entities/bim-object/BimObjectStatus';
import type { Sheet } from '~/entities/sheet/Sheet';
import { FenpointAnnotationObjectClass } from '~/viewer/bim/FenpointAnnotationObjectClass';
import { BimObjectEvents } from '~/vocabulary/events/entities/BimObjectEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { SheetGaps, SheetPart } from '../SheetGaps';
import { BimObjectCard } from './BimObjectCard';

type Shown = Pick<
  BimObject,
  'id' | 'internalId' | 'status' | 'statusUpdateDate' | 'statusAcceptedDate' | 'statusCompletedDate'
>;

const BIM = ObjectType.BIM_OBJECT;
const query = () => DomainContextProvider.queryByType(BIM);
const dateOf = ({ statusUpdateDate = 0 }: Shown) => statusUpdateDate;

/** The building's objects on the open sheet, with the statuses that are stored for them. */
export class BimObjectsClass implements SheetPart {
  private engine?: Engine;
  private sheet?: Sheet;
  private gaps?: SheetGaps;
  private readonly runs = latestOnly();
  private isCurrent = () => false;
  /** Read while the files of the sheet are loading. */
  private records: Promise<BimObject[]> = Promise.resolve([]);
  /** By the object's id in the drawing. Two people who give an object its first status at once make two records. */
  private readonly newest = new Map<string | undefined, Shown>();
  private readonly refreshes = new LatestByKey();
  /** Records that somebody has changed before the list was on the sheet: it may be older than the change. */
  private early?: Set<string>;
  /** Two quick choices for an object without a record would make two records. */
  private readonly writes = new WriteOrder();
  private follower: Release = () => {};
  private readonly hosted = new WeakSet<Engine>();

  /** Called when the sheet begins to load. */
  open(engine: Engine, sheet: Sheet, gaps: SheetGaps): void {
    this.close();
    if (!this.hosted.has(engine)) BimObjectCard.install(engine);
    this.hosted.add(engine);
    this.engine = engine;
    this.sheet = sheet;
    this.gaps = gaps;
    this.isCurrent = this.runs.next();
    this.records = this.read(sheet);
    this.early = new Set();
    this.follower = onEvents(BimObjectEvents.onUpdated, ({ id, ancestry }) => {
      if (ancestry && PathUtils.getLastPathChunk(ancestry).id !== sheet.id) return;
      if (this.early) this.early.add(id);
      else void this.refresh(id);
    });
  }

  /** Called when the sheet's own figures are in the engine. */
  async place(): Promise<void> {
    const reading = this.records;
    const records = await reading;
    // Another sheet has another list, and so has a later read.
    if (reading !== this.records) return;
    this.newest.clear();
    for (const record of records) this.take(record);
    const { early } = this;
    this.early = undefined;
    for (const id of early ?? []) void this.refresh(id);
  }

  async refill(): Promise<void> {
    if (!this.sheet) return;
    this.early ??= new Set();
    this.records = this.read(this.sheet);
    await this.place();
  }

  close(): void {
    this.runs.drop();
    this.follower();
    this.engine = this.sheet = undefined;
    this.records = Promise.resolve([]);
  }

  getObject(id: string | undefined): FenpointAnnotationObjectClass | undefined {
    const part = id ? this.engine?.api.getElementById(id) : undefined;
    return part instanceof FenpointAnnotationObjectClass ? part : undefined;
  }

  private take(record: Shown): void {
    const known = this.newest.get(record.internalId);
    if (known && known.id !== record.id && dateOf(known) > dateOf(record)) return;
    this.newest.set(record.internalId, record);
    this.updateLayerAndStatusOfElement(record);
  }

  /** Shows a stored status on the sheet. */
  updateLayerAndStatusOfElement(record: Shown): void {
    const object = this.getObject(record.internalId);
    if (!object) return;
    object.status = record.status;
    object.statusAcceptedDate = record.statusAcceptedDate;
    object.statusCompletedDate = record.statusCompletedDate;
    this.engine!.api.updateElement(object.getId(), {});
  }

  /** Stores a status, and shows it once that has succeeded. The first status of an object makes its record. */
  setStatus(internalId: string, status: BimObjectStatus): Promise<void> {
    const { isCurrent, sheet } = this;
    return this.writes.run([internalId], () => this.storeStatus(internalId, status, sheet, isCurrent));
  }

  private async storeStatus(
    internalId: string,
    status: BimObjectStatus,
    sheet: Sheet | undefined,
    isCurrent: () => boolean,
  ): Promise<void> {
    const controller = DomainContextProvider.controllerByType(BIM);
    const records = await query().getWhere(
      new SpecificationBuilder().field('internalId').equals(internalId).asSpecification(),
    );
    // A copied plan has the same drawing, and so the same ids.
    const ofSheet = records.filter(({ parentId }) => parentId === sheet?.id);
    const known = ofSheet.toSorted((a, b) => dateOf(b) - dateOf(a))[0];
    const statusUpdateDate = Date.now();
    const changes = { status, statusUpdateDate };
    const { id } = known
      ? await controller.update({ id: known.id, ...changes })
      : await controller.create({ internalId, ...changes, parentId: sheet?.id, parentType: ObjectType.SHEET });
    if (!isCurrent()) return;
    const object = this.getObject(internalId);
    this.take({
      id,
      internalId,
      status,
      statusUpdateDate,
      statusAcceptedDate: status === 'accepted' ? statusUpdateDate : object?.statusAcceptedDate,
      statusCompletedDate: status === 'completed' ? statusUpdateDate : object?.statusCompletedDate,
    });
  }

  private async read(sheet: Sheet): Promise<BimObject[]> {
    const { isCurrent } = this;
    try {
      // The sheet stays covered until then.
      return await whileAnswering(() => query().getByParentPath(PathUtils.getEntityPath(sheet)));
    } catch (failure) {
      if (isCurrent()) this.report(failure);
      return [];
    }
  }

  /** Somebody has changed a status. The event need not tell of which object. */
  private async refresh(id: string): Promise<void> {
    const { isCurrent } = this;
    const read = () => query().getById(id);
    try {
      await this.refreshes.run(id, read, (record) => {
        if (!isCurrent() || record?.parentId !== this.sheet!.id || !this.getObject(record.internalId)) return;
        this.take(record);
        Broadcast.trig(BimObjectEvents.onDoneLocalProcessed);
      });
    } catch (failure) {
      if (isCurrent()) this.report(failure);
    }
  }

  /** A phone keeps no statuses, and most plans have none: without a connection, no plan would ever be complete. */
  private report(failure: unknown): void {
    this.gaps!.report(this, failure, { isHidden: Helper.isNative && RequestUtils.isLostConnectionError(failure) });
  }
}

export const BimObjects = new BimObjectsClass();
