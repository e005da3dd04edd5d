import { busEvent, eventTable } from '../../eventTable';
import type { IdMap, ItemChanges } from '../../payloads';

export const StrapiReportTemplateEvents = eventTable('strapiReportTemplate', {
  onCreated: busEvent<[item: ItemChanges<'strapiReportTemplate'>]>('onStrapiReportTemplateCreated'),
  onUpdated: busEvent<[changes: ItemChanges<'strapiReportTemplate'>]>('onStrapiReportTemplateUpdated'),
  onRemove: busEvent<[ids: Readonly<IdMap>]>('onStrapiReportTemplateRemove'),
});
