import { busEvent, eventTable } from '../../eventTable';

/** `onUpdated` comes after every reload of the dictionaries. */
export const DictionaryEvents = eventTable('dictionary', {
  onUpdated: busEvent<[nothing: null]>(),
});
