import { type EscapedHtml, escapeHtml } from '~/kernel/text/escapeHtml';
import { Entity } from '~/data/core/Entity';
import { entityClass } from '~/data/core/entityClass';
import { flag, text } from '~/data/core/fields';
import { ObjectType } from '~/vocabulary/ObjectType';

/** A label of tasks. Folders group others below them. */
export class Category extends entityClass(ObjectType.CATEGORY, Entity, { name: text, isFolder: flag }) {
  override name = '';
  override isFolder = false;

  get escapedName(): EscapedHtml {
    return escapeHtml(this.name ?? '');
  }
}
