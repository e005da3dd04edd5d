import { type EscapedHtml, escapeHtml } from '~/kernel/text/escapeHtml';
import { Entity } from '~/data/core/entity/Entity';
import { entityClass } from '~/data/core/entity/entityClass';
import { entityOnly, flag, text } from '~/data/core/entity/fields';
import { ObjectType } from '~/vocabulary/ObjectType';

export class Organization extends entityClass(ObjectType.ORGANIZATION, Entity, {
  name: text,
  /** The bank's identification code. */
  bic: text,
  code: text,
  corrAcc: text,
  currentAcc: text,
  /** Who acts for the organisation. */
  delegateName: text,
  delegatePosition: text,
  description: text,
  streetAddress: text,
  stateRegNo: text,
  stateRegDate: text,
  phone: text,
  ogrn: text,
  /** The id in the accounting system, for organisations that come from there. */
  odataId: text,
  legalName: text,
  legalAddress: text,
  kpp: text,
  inn: text,
  fax: text,
  identification: text,
  /** A private person rather than a company. */
  individual: flag,
  isMain: flag,
  signatoryId: entityOnly(text),
  isIndividual: entityOnly(flag),
}) {
  get escapedName(): EscapedHtml {
    return escapeHtml(this.name ?? '');
  }

  get escapedLegalName(): EscapedHtml {
    return escapeHtml(this.legalName ?? '');
  }

  get escapedDescription(): EscapedHtml {
    return escapeHtml(this.description ?? '');
  }
}
