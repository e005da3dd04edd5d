import type { MspTask } from '~/offline-store/ms-project/MspTask';
import { MspTasksCollection } from '~/offline-store/ms-project/MspTasksCollection';
import { dom, type Elements } from '~/page-framework/dom/dom';
import { SortableTableClass } from '~/page-framework/lists/SortableTableClass';
import { actOnMspTask, canEditMspTask } from './actOnMspTask';
import { MspTaskCommandSender } from './MspTaskCommandSender';
import { MspTaskPercentRule } from './MspTaskPercentRule';
import type { MspTaskRow } from './MspTaskRow';
import { mspTaskRowStrategy } from './mspTaskRowStrategy';

const FIRST_ROWS = 10;

/** The tasks of one schedule, which are edited in place. */
export class MspTaskTableClass extends SortableTableClass<MspTask, MspTaskRow> {
  constructor() {
    super();
    this.init({ itemStrategy: mspTaskRowStrategy, max: FIRST_ROWS, keepsRows: true });
    this.onRowClick((row, element) => {
      if (row) actOnMspTask(row.id, element.closest('[data-action]').attr('data-action'));
    });
    this.setSort('outlinePosition', 'asc');
  }

  override prepareContent(content?: Elements): void {
    super.prepareContent(content);
    // What is typed replaces the number: a "10" before its "0" would make 100, which can't be taken back after half a
    // minute. The browser places the cursor before this event, or after it where the number is still selected from the
    // last time.
    content?.on('mouseup', 'input', (event) => {
      event.preventDefault();
      (event.target as HTMLInputElement).select();
    });
    // Escape dismisses a typed number. If that stayed in the field, it would be saved for good when the user leaves it.
    content?.on('keydown', 'input', ({ key, target }) => {
      const row = this.rowOf(dom(target as HTMLElement));
      if (row && key === 'Escape') (target as HTMLInputElement).value = String(row.percentComplete);
    });
    content?.on('change', 'input', ({ target }) => {
      const row = this.rowOf(dom(target as HTMLElement));
      if (row) this.changePercent(row, target as HTMLInputElement);
    });
  }

  private changePercent(row: MspTaskRow, input: HTMLInputElement): void {
    // The right may have gone while the user was typing.
    const percentComplete = canEditMspTask(row.id)
      ? MspTaskPercentRule.updatePercents(row.id, Number.parseInt(input.value, 10))
      : (MspTasksCollection.getItemById(row.id)?.percentComplete ?? 0);
    // The field is bound to the row, which writes it only when its own value changes.
    input.value = String(percentComplete);
    row.percentComplete = percentComplete;
    MspTaskCommandSender.sendUpdateMspTask(row.id, { percentComplete });
  }
}
