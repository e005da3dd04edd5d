import { transformObjectByFields } from '~/kernel/values/objects/transformObjectByFields';
import type { ViewItem } from '../display/ViewItem';

/** What a form stores of a linked item: its id, and the values at the given paths. */
export const toFormDataItem = (item: ViewItem, fields: readonly string[]): ViewItem => ({
  ...transformObjectByFields(item, fields),
  id: item.id,
});
