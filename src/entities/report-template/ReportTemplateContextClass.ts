import { describeContext } from '~/data/core/ContextDescription';
import type { Query } from '~/data/core/specification/Query';
import { ObjectType } from '~/vocabulary/ObjectType';
import { ReportTemplate } from './ReportTemplate';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    reportTemplate: { query: Query<ReportTemplate> };
  }
}

/** Nothing in the app follows changes of templates. */
export const ReportTemplateContextClass = describeContext({
  name: ObjectType.REPORT_TEMPLATE,
  entity: ReportTemplate,
  endpoint: `/${ObjectType.REPORT}/template`,
  events: {},
  withOffline: false,
});
