import type { DictionaryValue } from '~/entities/dictionary/Dictionary';
import type { FormInstance } from '~/entities/form-instance/FormInstance';
import { statuses } from './statuses';

/** The status that a cell's form has now. Whoever made the cell has named the field that holds it. */
export function getStatus(instance: FormInstance | undefined): DictionaryValue | undefined {
  const { statusField } = (instance?.metadata ?? {}) as { statusField?: string };
  return instance && statusField ? statuses.find((instance.data as Record<string, unknown>)[statusField]) : undefined;
}
