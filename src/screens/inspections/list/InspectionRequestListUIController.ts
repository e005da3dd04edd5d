import type { ServiceIdentifier } from 'inversify';
import { lazyInject } from '~/kernel/injection/lazyInject';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { ReadOptions } from '~/data/core/ReadOptions';
import { Sort } from '~/data/core/specification/Sort';
import type { InspectionRequestAggregate } from '~/entities/inspection-request/InspectionRequestAggregate';
import type { InspectionRequestAggregateRepository } from '~/entities/inspection-request/InspectionRequestAggregateRepository';
import { InspectionRequestDiType } from '~/entities/inspection-request/InspectionRequestDiType';
import type { ScheduleFilters } from '~/entities/inspection-request/ScheduleFilters';
import type { StrapiReportTemplate } from '~/entities/strapi-report-template/StrapiReportTemplate';
import { ObjectType } from '~/vocabulary/ObjectType';
import { type InspectionStatus, readStatuses } from '../readStatuses';

/** All that the list of requests reads and writes. */
export class InspectionRequestListUIController {
  declare readonly repository: InspectionRequestAggregateRepository;

  /**
   * Undefined stands for a request whose form cannot be read, so that a whole page stays whole. What has not changed
   * since `shown` comes back as it is.
   */
  async getInspectionRequestAggregateList(
    filters: ScheduleFilters,
    options: ReadOptions | undefined,
    shown: readonly InspectionRequestAggregate[],
  ): Promise<(InspectionRequestAggregate | undefined)[]> {
    const requests = DomainContextProvider.queryByType(ObjectType.INSPECTION_REQUEST);
    const found = await requests.getWhereInspectionRequestList(filters, options);
    const joined = await this.repository.joinFormInstances(found, shown);
    const aggregates = new Map(joined.map((aggregate) => [aggregate.id, aggregate]));
    return found.map(({ id }) => aggregates.get(id));
  }

  updateInspectionRequestAggregate(
    former: InspectionRequestAggregate,
    changed: InspectionRequestAggregate,
  ): Promise<InspectionRequestAggregate> {
    return this.repository.update(former, changed);
  }

  /** Resolves with false if a hook forbids it. */
  remove(id: string): Promise<boolean> {
    return this.repository.remove(id);
  }

  /** Follows the hooks as they were at the last read. */
  canCreate(): boolean {
    return this.repository.canCreate();
  }

  getStatuses(): Promise<InspectionStatus[]> {
    return readStatuses();
  }

  /** The templates with the tag of inspection requests. Without this tag there are none. */
  async getReportTemplates(): Promise<StrapiReportTemplate[]> {
    const tags = DomainContextProvider.queryByType(ObjectType.TAG);
    const [tag] = await tags.getWhereTags({ title: ObjectType.INSPECTION_REQUEST });
    if (!tag) return [];
    const templates = DomainContextProvider.queryByType(ObjectType.STRAPI_REPORT_TEMPLATE);
    return templates.getReportTemplates({ tags: tag.id }, { sort: Sort.asc('templateName') });
  }
}

lazyInject(
  InspectionRequestListUIController.prototype,
  'repository',
  InspectionRequestDiType.InspectionRequestAggregateRepository as ServiceIdentifier<InspectionRequestAggregateRepository>,
);
