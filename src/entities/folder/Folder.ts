import { type EscapedHtml, escapeHtml } from '~/kernel/text/escapeHtml';
import { Entity } from '~/data/core/entity/Entity';
import { entityClass } from '~/data/core/entity/entityClass';
import { text } from '~/data/core/entity/fields';
import { ObjectType } from '~/vocabulary/ObjectType';

/** Holds plans and further folders of a project. */
export class Folder extends entityClass(ObjectType.FOLDER, Entity, { name: text }) {
  override name = '';
  /** UI state for the lists, never sent to the server. */
  isRemoved = 0;

  get escapedName(): EscapedHtml {
    return escapeHtml(this.name ?? '');
  }
}
