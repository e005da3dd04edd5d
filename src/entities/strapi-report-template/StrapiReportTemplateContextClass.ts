import { describeContext } from '~/data/core/ContextDescription';
import { StrapiReportTemplateEvents } from '~/vocabulary/events/entities/StrapiReportTemplateEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { hasPlatformServer } from '../hasPlatformServer';
import { StrapiReportTemplate } from './StrapiReportTemplate';
import { StrapiReportTemplateApiService } from './StrapiReportTemplateApiService';
import { StrapiReportTemplateController } from './StrapiReportTemplateController';
import { StrapiReportTemplateQuery } from './StrapiReportTemplateQuery';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    strapiReportTemplate: { controller: StrapiReportTemplateController; query: StrapiReportTemplateQuery };
  }
}

const { onCreated, onUpdated, onRemove } = StrapiReportTemplateEvents;

export const StrapiReportTemplateContextClass = describeContext({
  name: ObjectType.STRAPI_REPORT_TEMPLATE,
  entity: StrapiReportTemplate,
  endpoint: '/report-templates',
  events: { CREATE: onCreated, UPDATE: onUpdated, DELETE: onRemove },
  cache: { update: [onCreated, onUpdated], remove: [onRemove] },
  withOffline: false,
  hasPermission: hasPlatformServer,
  api: StrapiReportTemplateApiService,
  query: StrapiReportTemplateQuery,
  controller: StrapiReportTemplateController,
});
