import { eventTable } from '../eventTable';

/** `onLangSet` carries the code of the new language. */
export const TranslateEvents = eventTable('translate', ['onLangSet']);
