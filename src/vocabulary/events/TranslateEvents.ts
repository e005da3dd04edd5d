import { busEvent, eventTable } from '../eventTable';

/** The language of the app. */
export const TranslateEvents = eventTable('translate', {
  onLangSet: busEvent<[language: string]>(),
});
