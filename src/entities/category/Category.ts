import { type EscapedHtml, escapeHtml } from '~/kernel/text/escapeHtml';
import { Entity } from '~/data/core/entity/Entity';
import { entityClass } from '~/data/core/entity/entityClass';
import { flag, text } from '~/data/core/entity/fields';
import { ObjectType } from '~/vocabulary/ObjectType';

/** A label of tasks. Folders group others below them. */
export class Category extends entityClass(ObjectType.CATEGORY, Entity, { name: text, isFolder: flag }) {
  override name = '';
  override isFolder = false;

  get escapedName(): EscapedHtml {
    return escapeHtml(this.name ?? '');
  }
}
