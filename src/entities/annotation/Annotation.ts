import { Entity } from '~/data/core/entity/Entity';
import { entityClass } from '~/data/core/entity/entityClass';
import { entityOnly, record, text } from '~/data/core/entity/fields';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { AnnotationContent } from './AnnotationContent';

/** A line, shape or text that a user has drawn on a sheet. */
export class Annotation extends entityClass(ObjectType.ANNOTATION, Entity, {
  content: record<AnnotationContent>(),
  shape: entityOnly(record<unknown>()),
  sheetId: text,
}) {}
