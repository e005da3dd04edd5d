import { eventTable } from '../eventTable';

/** `onUpdated` comes, with null, after every reload of the dictionaries. */
export const DictionaryEvents = eventTable('dictionary', ['onUpdated']);
