import { notify } from '~/kernel/ports/notify';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import type { Engine } from '~/drawing-core/engine/Engine';
import type { Sheet } from '~/entities/sheet/Sheet';
import type { TaskRecord } from '~/viewer/tasks/TaskFigureData';
import { ObjectType } from '~/vocabulary/ObjectType';
import { words } from '../../tasks/list/words';
import type { SheetGaps } from '../SheetGaps';
import { SheetPins } from './SheetPins';
import { installPinHost } from './installPinHost';

/** The tasks of the open sheet as pins, and the host of the tools that place them. */
export class TaskPinsClass {
  private pins?: SheetPins;
  private readonly hosted = new WeakSet<Engine>();
  /** The task has no pin yet, but the tool that places the pin asks for its data. */
  private taskToBind?: TaskRecord;
  /** The filters of which the user has read that they hide pins. */
  private toldFilters = '';

  /** Called when the sheet begins to load. */
  open(engine: Engine, sheet: Sheet, gaps: SheetGaps): void {
    this.close();
    if (!this.hosted.has(engine)) installPinHost(engine, this);
    this.hosted.add(engine);
    this.pins = new SheetPins(engine, sheet, gaps);
  }

  /** Called when the sheet's own figures are in the engine. Resolves when the pins are, too. */
  async place(): Promise<void> {
    await this.pins?.place();
    // Who does not see his pins would place them again.
    const filters = this.pins?.hiddenBy ?? '';
    if (filters && filters !== this.toldFilters) notify('info', words.key('filtersAreOn'));
    this.toldFilters = filters;
  }

  async refill(): Promise<void> {
    await this.pins?.refill();
  }

  move(path: string): void {
    this.pins?.move(path);
  }

  close(): void {
    this.pins?.close();
    this.pins = this.taskToBind = undefined;
  }

  /** Applies the task filters. */
  updateVisibleStates(): void {
    void this.pins?.filter();
  }

  /** Must come before the bind tool is armed. Returns false if the task is gone. */
  async prepareBind(taskId: string): Promise<boolean> {
    const task = await DomainContextProvider.queryByType(ObjectType.TASK).getById(taskId);
    this.taskToBind = task && EntityMapper.toPlainObject(task);
    return Boolean(task);
  }

  getTaskData(taskId: string): TaskRecord | null {
    const isToBind = taskId === this.taskToBind?.id;
    return this.pins?.getPin(taskId)?.data().task ?? (isToBind ? this.taskToBind! : null);
  }

  getSheetPins = (): SheetPins | undefined => this.pins;
}

export const TaskPins = new TaskPinsClass();
