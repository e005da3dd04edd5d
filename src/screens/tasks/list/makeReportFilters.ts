import { makeLogger } from '~/kernel/base/makeLogger';
import type { Filter } from '~/data/core/specification/FilterProcessor';
import { SpecificationUtils } from '~/data/core/specification/SpecificationUtils';
import type { TaskState } from '~/vocabulary/TaskState';
import { TaskFilterProcessor } from '../filters/TaskFilterProcessor';

/** The server expects these as lists. */
const LISTS = ['categories', 'userAttention', 'assignUser', 'owner', 'ownerOrg', 'assignUserOrg'];

/** Filters that are only on or off may be stored as numbers. */
const FLAGS = new Map<unknown, boolean>([
  ...[1, '1', 'true'].map((value) => [value, true] as const),
  ...[0, '0', 'false', ''].map((value) => [value, false] as const),
]);

const processor = new TaskFilterProcessor(makeLogger('remarks-task-filter-processor'));

/** The conditions of a task list, in the form in which the server takes them for a document. */
export function makeReportFilters(
  filters: readonly Filter[],
  states: readonly TaskState[],
  searchText: string,
): Record<string, unknown> {
  const chosen = filters.map(({ key, value }) => ({ key, value: FLAGS.get(value) ?? value }));
  const result: Record<string, unknown> = {};
  for (const param of SpecificationUtils.extractParamsFromSpecification(processor.processFilters(chosen))) {
    const { fieldName, operator, value } = param;
    // The phone's database joins its conditions by params without a field.
    if (!fieldName) continue;
    if (param.isFilterOperator()) {
      result[fieldName] = { ...(result[fieldName] as object | undefined), [operator!]: value };
    } else if (value || value === false) {
      result[fieldName] = LISTS.includes(fieldName) && typeof value === 'string' ? value.split(',') : value;
    }
  }
  // Overdue tasks are open, whichever sections are shown.
  result.state = result.state ? [result.state] : states;
  if (searchText) result.titleOrCode = searchText;
  return result;
}
