import { NaturalSort } from '~/kernel/text/NaturalSort';
import type { MspTask } from '~/offline-store/ms-project/MspTask';
import { MspTasksCollection } from '~/offline-store/ms-project/MspTasksCollection';
import { dom, type Elements } from '~/page-framework/dom/dom';
import { type DragOptions, kvdnd } from '~/page-framework/dom/kvdnd';
import { onTap } from '~/page-framework/dom/onTap';
import type { ItemStrategy } from '~/page-framework/lists/ItemStrategy';
import { ItemsListClass } from '~/page-framework/lists/ItemsListClass';
import { ProjectHelper } from '~/page-framework/project/ProjectHelper';
import { actOnMspTask, canEditMspTask } from './actOnMspTask';
import type { MspProjectGroup } from './MspProjectTablesClass';
import { MspTaskCommandSender } from './MspTaskCommandSender';
import { MspTaskPercentRule } from './MspTaskPercentRule';
import { type MspTaskRow, toMspTaskRow } from './MspTaskRow';
import { synchronizeSchedule } from './synchronizeSchedule';

/** The heading of a project; its id is that of the project. */
interface Heading {
  id: string;
  isHeader: true;
}
type Item = MspTask | Heading;

interface Card extends MspTaskRow {
  isHeader: boolean;
  projectPath: string;
}

const FIRST_CARDS = 50;
/** How long the handle stays where the user has tapped the line. */
const TAPPED_PLACE_MS = 1000;
const EMPTY_TASK = { id: '', openedTasks: 0, completedTasks: 0, verifiedTasks: 0 };

const isHeading = (item: Item): item is Heading => item.isHeader === true;

const toCard = (item: Item): Card =>
  isHeading(item)
    ? {
        ...toMspTaskRow(EMPTY_TASK),
        id: item.id,
        isHeader: true,
        projectPath: ProjectHelper.getPathToEl(item.id),
      }
    : { ...toMspTaskRow(item), isHeader: false, projectPath: '' };

const cardStrategy: ItemStrategy<Item, Card> = {
  createItem: toCard,
  isItemsEqual: () => false,
  updateItem: (card, item) => void Object.assign(card, toCard(item)),
};

/** The narrow view of the schedules: cards with a slider, below the headings of their projects. */
export class MspTaskListClass extends ItemsListClass<Item, Card> {
  /** The card whose slider the user is moving. */
  private draggedId?: string;

  constructor() {
    super();
    this.init({ itemStrategy: cardStrategy, max: FIRST_CARDS, keepsRows: true, onUpdate: () => this.placeHandles() });
    this.onItemClick((card, element) => {
      const action = element.closest('[data-action]').attr('data-action');
      if (!card) return;
      if (action === 'sync') void synchronizeSchedule(card.id);
      else actOnMspTask(card.id, action);
    });
  }

  setData(groups: readonly MspProjectGroup[]): void {
    this.setItems(
      groups.flatMap(({ id, items }) => {
        NaturalSort(items, 'outlinePosition');
        return [{ id, isHeader: true } as const, ...items];
      }),
    );
  }

  override prepareContent(content?: Elements): void {
    super.prepareContent(content);
    if (!content?.length) return;
    onTap(content.find('.list'), 'msp-track', (track, { posEx }) => {
      const { left, width: w, height: h } = track[0]!.getBoundingClientRect();
      // Only shows where the handle would go. What is sent is where the user lets go of it.
      kvdnd(track.find('.msp-handle'), 'setPos', { x: posEx - left, y: 0, w, h });
      // Left there, it would look as if the tapped value had been saved.
      setTimeout(() => this.placeHandles(), TAPPED_PLACE_MS);
    });
    this.placeHandles();
  }

  private placeHandles(): void {
    for (const handle of this.content?.find('.msp-handle').get() ?? []) {
      const card = this.rowOf(dom(handle));
      if (!card || card.isHeader || card.id === this.draggedId) continue;
      if (card.isReadOnly) kvdnd(dom(handle), 'destroy');
      else kvdnd(dom(handle), this.sliderOf(handle));
      placeHandle(handle, card.percentComplete);
    }
  }

  private sliderOf(handle: HTMLElement): DragOptions {
    return {
      yAxis: false,
      percent: true,
      minx: 0,
      onDragStart: () => void (this.draggedId = this.rowOf(dom(handle))?.id),
      onDrag: (_event, { px }) => {
        const card = this.rowOf(dom(handle));
        if (card) card.percentComplete = Math.round(px);
        fillTrack(handle, px);
      },
      onDragStop: (event, { px }) => {
        if (!(event instanceof PointerEvent) || !this.draggedId) return;
        const id = this.draggedId;
        this.draggedId = undefined;
        // The system may end a drag, for a call or a gesture of its own.
        if (event.type === 'pointerup' && canEditMspTask(id)) changePercent(id, Math.round(px));
        this.updateList();
      },
    };
  }
}

const fillTrack = (handle: HTMLElement, percent: number) =>
  handle.parentElement!.style.setProperty('--done', `${percent}%`);

function placeHandle(handle: HTMLElement, percent: number): void {
  handle.style.left = `${percent}%`;
  fillTrack(handle, percent);
}

function changePercent(id: string, requested: number): void {
  const accepted = MspTaskPercentRule.updatePercents(id, requested);
  const minimum = MspTasksCollection.getItemById(id)?.minPercent ?? 0;
  MspTaskCommandSender.sendUpdateMspTask(id, { percentComplete: Math.max(accepted, minimum) });
}
