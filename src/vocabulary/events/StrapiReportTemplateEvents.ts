import { eventTable } from '../eventTable';

/** Report templates. `onCreated`, `onUpdated`: {id, type, ...changes}; `onRemove`: {[id]: true}. */
export const StrapiReportTemplateEvents = eventTable('strapiReportTemplate', {
  onCreated: 'onStrapiReportTemplateCreated',
  onUpdated: 'onStrapiReportTemplateUpdated',
  onRemove: 'onStrapiReportTemplateRemove',
});
