/*
 * Shares one mapper, cast to a row strategy, among the lists of task rows.
 */
import { FilterItemMapper } from '~/page-framework/lists/FilterItemMapper';
import type { ItemStrategy } from '~/page-framework/lists/ItemStrategy';
import type { TaskRow } from './toRow';

export const rowStrategy = FilterItemMapper as unknown as ItemStrategy<TaskRow, TaskRow>;
