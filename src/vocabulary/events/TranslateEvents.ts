import { busEvent, eventTable } from '../eventTable';

export const TranslateEvents = eventTable('translate', {
  onLangSet: busEvent<[language: string]>(),
});
