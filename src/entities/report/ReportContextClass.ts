import { describeContext } from '~/data/core/ContextDescription';
import { ReportEvents } from '~/vocabulary/events/entities/ReportEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import { Report } from './Report';
import { ReportApiService } from './ReportApiService';
import { ReportController } from './ReportController';
import { ReportQuery } from './ReportQuery';

declare module '~/data/core/EntityContexts' {
  interface EntityContexts {
    report: { controller: ReportController; query: ReportQuery };
  }
}

const { onCreated, onUpdated, onDeleted } = ReportEvents;

export const ReportContextClass = describeContext({
  name: ObjectType.REPORT,
  entity: Report,
  events: { CREATE: onCreated, UPDATE: onUpdated, RESTORE: onUpdated, ARCHIVE: onDeleted, DELETE: onDeleted },
  withOffline: false,
  api: ReportApiService,
  query: ReportQuery,
  controller: ReportController,
});
