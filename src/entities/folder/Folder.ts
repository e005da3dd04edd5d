import { type EscapedHtml, escapeHtml } from '~/kernel/text/escapeHtml';
import { Entity } from '~/data/core/Entity';
import { entityClass } from '~/data/core/entityClass';
import { text } from '~/data/core/fields';
import { ObjectType } from '~/vocabulary/ObjectType';
import { setUsualValues } from '../setUsualValues';

/** Holds plans and further folders of a project. */
export class Folder extends entityClass(ObjectType.FOLDER, Entity, { name: text }) {
  declare name: string;
  /** A mark of the lists. The server knows nothing of it. */
  declare isRemoved: number;

  static {
    setUsualValues(this, { name: '', isRemoved: 0 });
  }

  get escapedName(): EscapedHtml {
    return escapeHtml(this.name ?? '');
  }
}
