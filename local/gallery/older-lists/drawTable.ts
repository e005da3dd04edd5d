/*
 * Draws up to 100 tasks in a sortable table. The two headings are written into the content first,
 * then the table is prepared on it, and the rows follow when the read is done.
 */
import type { Elements } from '~/page-framework/dom/dom';
import { FilterItemMapper } from '~/page-framework/lists/FilterItemMapper';
import type { ItemStrategy } from '~/page-framework/lists/ItemStrategy';
import { SortableTableClass } from '~/page-framework/lists/SortableTableClass';
import { t } from '../t';
import { readTasks } from './readTasks';
import { type TaskRow, toRow } from './toRow';

/** A table that is sorted by a tap on its headings. */
export async function drawTable(content: Elements): Promise<void> {
  content.find('.sample-title').text(t('Название', 'Title'));
  content.find('.sample-note').text(t('Номер', 'Number'));
  const table = new SortableTableClass<TaskRow>();
  // The double cast switches off the type check between the mapper and the strategy, so a change
  // to either is not reported here.
  table.init({ itemStrategy: FilterItemMapper as unknown as ItemStrategy<TaskRow, TaskRow> });
  table.prepareContent(content);
  table.setItems((await readTasks(100)).map(toRow));
}
