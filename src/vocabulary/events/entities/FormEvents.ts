import { busEvent, eventTable } from '../../eventTable';
import type { IdMap, ItemChanges } from '../../payloads';

export const FormEvents = eventTable('form', {
  onCreated: busEvent<[item: ItemChanges<'form'>]>('on_form_create'),
  onUpdated: busEvent<[changes: ItemChanges<'form'>]>('on_form_update'),
  onRemove: busEvent<[ids: Readonly<IdMap>]>('on_form_remove'),
});
