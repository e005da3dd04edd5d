import type { Release } from '~/kernel/base/Release';
import { readTogether } from '~/kernel/async/readTogether';
import { onEvents } from '~/kernel/base/onEvents';
import { LatestByKey } from '~/kernel/values/LatestByKey';
import { latestOnly } from '~/kernel/values/latestOnly';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { showLostConnection } from '~/server/rest/failures/showLostConnection';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { EntityUtils } from '~/data/core/entity/EntityUtils';
import { Acl } from '~/access/Acl';
import type { Engine } from '~/drawing-core/engine/Engine';
import type { PartData } from '~/drawing-core/parts/FigureData';
import type { Sheet } from '~/entities/sheet/Sheet';
import type { Task } from '~/entities/task/Task';
import { TaskConst } from '~/entities/task/TaskConst';
import { SimpleTaskChunkClass } from '~/viewer/tasks/SimpleTaskChunkClass';
import type { TaskRecord } from '~/viewer/tasks/TaskFigureData';
import { ProjectTaskEvents } from '~/vocabulary/events/entities/ProjectTaskEvents';
import { RemarksFiltersEvents } from '~/vocabulary/events/pages/RemarksFiltersEvents';
import { SyncServiceEvents } from '~/vocabulary/events/SyncServiceEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { ItemChanges } from '~/vocabulary/payloads';
import { PolicyType } from '~/vocabulary/PolicyType';
import { DefaultTaskFilters } from '../../tasks/filters/DefaultTaskFilters';
import { filterTasks } from '../../tasks/filters/filterTasks';
import { TaskFiltersStore } from '../../tasks/filters/TaskFiltersStore';
import { TaskFiltersType } from '../../tasks/filters/TaskFiltersType';
import { SheetFigures } from '../SheetFigures';
import type { SheetGaps, SheetPart } from '../SheetGaps';
import { getPinColor, toPin } from './toPin';

const { onCreated, onUpdated, onDeleted } = ProjectTaskEvents;
const tasksOf = () => DomainContextProvider.queryByType(ObjectType.TASK);

/** The pins of one sheet, from its opening on. They follow what anybody does to its tasks. */
export class SheetPins implements SheetPart {
  path: string;
  private readonly figures: SheetFigures;
  /** Begins while the files of the sheet are loading. */
  private tasks: Promise<Task[]>;
  /** What happens to the tasks while they are read, and until their pins are on the sheet. */
  private early: (() => void)[] | undefined = [];
  private readonly filterings = latestOnly();
  /** Tasks that have come to the sheet and are being read. */
  private readonly arrivals = new LatestByKey();
  private readonly readTask = readTogether((ids) => tasksOf().getByIds(ids));
  /** The task filters, if they hide any pin. */
  hiddenBy = '';
  /** A pin that the user has just placed stays in view, whatever he filters by, until he changes the filters. */
  private readonly placed = new Set<string>();
  private isClosed = false;
  private readonly follower: Release;

  constructor(
    private readonly engine: Engine,
    sheet: Sheet,
    private readonly gaps: SheetGaps,
  ) {
    this.path = PathUtils.getEntityPath(sheet);
    this.figures = new SheetFigures(engine);
    this.tasks = this.read();
    const releases = [
      onEvents([onCreated, onUpdated], (changes) => this.soon(() => this.update(changes))),
      onEvents(onDeleted, (ids) => this.soon(() => this.remove(Object.keys(ids)))),
      onEvents(SyncServiceEvents.parentWasMoved, (types) => {
        if (types.includes(ObjectType.TASK)) gaps.readSoon(this);
      }),
      onEvents(RemarksFiltersEvents.onChanged, () => {
        this.placed.clear();
        void this.filter();
      }),
    ];
    this.follower = () => releases.forEach((release) => release());
  }

  /** True while pins come or go that the user has not placed or removed. */
  get isOwnChange(): boolean {
    return this.figures.isOwnChange;
  }

  async place(): Promise<void> {
    const reading = this.tasks;
    const tasks = await reading;
    // Raises an event that filters the pins anew, and the filtering below would end without a result.
    await DefaultTaskFilters.fill();
    if (this.isClosed || reading !== this.tasks || !this.early) return;
    const { early } = this;
    this.early = undefined;
    const absent = tasks.filter(({ id }) => !this.getPin(id));
    this.figures.add(absent.flatMap((task) => toPin(task) ?? []));
    for (const change of early) change();
    await this.filter();
  }

  async refill(): Promise<void> {
    this.early ??= [];
    this.tasks = this.read();
    await this.place();
  }

  /** The plan, and all on it, lies below another path now. */
  move(path: string): void {
    this.path = path;
    for (const pin of this.getPins()) {
      const figure = pin.data();
      figure.ancestry = figure.task!.ancestry = path;
    }
  }

  close(): void {
    this.isClosed = true;
    this.follower();
  }

  /** Hides the pins of the tasks that the user has filtered out. Their layers keep their own switches. */
  async filter(): Promise<void> {
    const isNewest = this.filterings.next();
    await DefaultTaskFilters.fill();
    if (this.isClosed || !isNewest()) return;
    // The app may have been open since yesterday.
    TaskFiltersStore.clearIncludes();
    const values: Record<string, unknown> = {};
    const isOn = TaskFiltersStore.processFiltersValues(values);
    if (!isOn && !this.hiddenBy) return;
    const pins = this.getPins();
    const others = pins.filter((pin) => !this.placed.has(pin.getId())).map((pin) => pin.data().task!);
    let passed: readonly { id: string }[];
    try {
      passed = isOn ? await this.findShown(others, values) : others;
    } catch (failure) {
      return showLostConnection('the pins of a sheet could not be filtered', failure);
    }
    if (this.isClosed || !isNewest()) return;
    const shownIds = new Set([...this.placed, ...passed.map(({ id }) => id)]);
    const areShown = pins.map((pin) => shownIds.has(pin.getId()));
    for (const [index, pin] of pins.entries()) pin.setAccess(pin.A_DRAW, areShown[index]!);
    this.hiddenBy = areShown.includes(false) ? JSON.stringify(values) : '';
    this.figures.drawSoon();
  }

  remove(ids: readonly string[]): void {
    for (const id of ids) this.arrivals.drop(id);
    this.figures.remove(ids);
  }

  keepShown(id: string): void {
    this.placed.add(id);
  }

  /** Puts pins back that the server has refused to remove. */
  restore(pins: readonly PartData[]): void {
    if (!this.isClosed) this.figures.add(pins);
  }

  getPin(id: string): SimpleTaskChunkClass | undefined {
    const part = this.engine.api.getElementById(id);
    return part instanceof SimpleTaskChunkClass ? part : undefined;
  }

  /**
   * Who begins with the tasks that are assigned to him also sees those that he has created. They rarely have an
   * assignee yet, and at the next visit he would think that they were lost, and place them again.
   */
  private async findShown(tasks: readonly TaskRecord[], values: Record<string, unknown>): Promise<{ id: string }[]> {
    const passed: { id: string }[] = await filterTasks(tasks, values);
    const { [TaskFiltersType.ASSIGN_USER]: assignee, ...others } = values;
    const beginsWithOwn = Acl.hasAccessByPath(PolicyType.user_filterAssignToMe, this.path);
    if (!beginsWithOwn || assignee !== CurrentUser.getUserId()) return passed;
    return [...passed, ...(await filterTasks(tasks.filter(EntityUtils.isCreatedByMe), others))];
  }

  private async read(): Promise<Task[]> {
    try {
      return await tasksOf().getByParentPath(this.path);
    } catch (failure) {
      if (!this.isClosed) this.gaps.report(this, failure);
      return [];
    }
  }

  private update(changes: ItemChanges<'task'>): void {
    const pin = this.getPin(changes.id);
    if (!pin) {
      const mayLieHere = changes.ancestry === this.path || changes.points || this.arrivals.has(changes.id);
      if (mayLieHere) void this.add(changes.id);
      return;
    }
    const task: TaskRecord = EntityMapper.updateFields(pin.data().task!, changes);
    const { ancestry, points } = task as Partial<Task>;
    const tip = points?.[0];
    if (ancestry !== this.path || !tip) return this.remove([task.id]);
    this.figures.update(task.id, { color: getPinColor(task), points: [tip] });
    void this.filter();
  }

  /** A task may come to the sheet by a change that does not name all its fields. */
  private async add(id: string): Promise<void> {
    try {
      await this.arrivals.run(
        id,
        () => this.readTask(id),
        (task) => {
          const pin = task?.ancestry === this.path && toPin(task);
          if (!pin || this.isClosed || this.getPin(id)) return;
          this.figures.add([pin]);
          void this.filter();
        },
      );
    } catch (failure) {
      if (!this.isClosed) this.gaps.report(this, failure);
    }
  }

  private soon(change: () => void): void {
    if (this.early) this.early.push(change);
    else change();
  }

  private getPins(): SimpleTaskChunkClass[] {
    const { elements } = this.engine;
    const added = elements.getElements().slice(elements.getSheetLength());
    return added
      .filter((part) => part instanceof SimpleTaskChunkClass)
      .filter((pin) => pin.data().type === TaskConst.TYPE);
  }
}
