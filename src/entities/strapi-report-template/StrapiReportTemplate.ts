import { entityClass } from '~/data/core/entity/entityClass';
import { list, text } from '~/data/core/entity/fields';
import { TypedIdentifiable } from '~/data/core/entity/TypedIdentifiable';
import { ObjectType } from '~/vocabulary/ObjectType';

/** A document that the platform server fills in from a form and the filters of a screen. */
export class StrapiReportTemplate extends entityClass(ObjectType.STRAPI_REPORT_TEMPLATE, TypedIdentifiable, {
  templateName: text,
  /** The form that the user fills in first. */
  formId: text,
  /** Ids. */
  tags: list(),
}) {}
