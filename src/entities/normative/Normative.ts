import { Entity } from '~/data/core/entity/Entity';
import { entityClass } from '~/data/core/entity/entityClass';
import { flag, record, text } from '~/data/core/entity/fields';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { NormativeGroup } from '../normative-group/NormativeGroup';

type DocumentRecord = Partial<Pick<NormativeGroup, 'id' | 'title' | 'documentNumber' | 'number' | 'url'>>;

/** A clause of a document of norms. Tasks are made from it. */
export class Normative extends entityClass(ObjectType.NORMATIVE, Entity, {
  /** The full text, for tasks where `maskedDescription` is empty. */
  description: text,
  maskedDescription: text,
  /** Its name in lists, and the title of a task made from it. */
  maskedTitle: text,
  flag: text,
  paragraph: text,
  requiredFlagMask: text,
  folder: flag,
  /** The document that the clause belongs to. */
  originalDocument: record<DocumentRecord>(),
}) {
  private document: DocumentRecord = {};

  override get originalDocument(): DocumentRecord {
    return this.document;
  }

  override set originalDocument(document: DocumentRecord | null | undefined) {
    this.document = document || {};
  }
}
