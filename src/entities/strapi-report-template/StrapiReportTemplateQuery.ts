import { FieldSpecification } from '~/data/core/specification/FieldSpecification';
import { Operators } from '~/data/core/specification/Operators';
import { Query } from '~/data/core/specification/Query';
import type { ReadOptions } from '~/data/core/ReadOptions';
import { SpecificationBuilder } from '~/data/core/specification/SpecificationBuilder';
import type { StrapiReportTemplate } from './StrapiReportTemplate';

export interface ReportTemplateFilters {
  /** The id of a tag. */
  tags?: string;
  /** The screen that offers the template: "view/" and the id of a view. */
  location?: string;
}

/** The server takes the location by its bare name. */
const AS_NAMED = { ...Operators.EQ, type: null };

export class StrapiReportTemplateQuery extends Query<StrapiReportTemplate> {
  getReportTemplates(filters: ReportTemplateFilters, options?: ReadOptions): Promise<StrapiReportTemplate[]> {
    const builder = new SpecificationBuilder();
    if ('tags' in filters) builder.field('tags').contains(filters.tags as string);
    if ('location' in filters) {
      builder.addSpecification(new FieldSpecification('location', AS_NAMED, filters.location));
    }
    return this.search(builder.asSpecification(), options);
  }
}
