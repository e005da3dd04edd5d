import { Entity } from '~/data/core/Entity';
import { entityClass } from '~/data/core/entityClass';
import { integer, record, text } from '~/data/core/fields';
import { ObjectType } from '~/vocabulary/ObjectType';
import { setUsualValues } from '../setUsualValues';
import type { SheetOptions } from './SheetOptions';

/** A page of a plan. */
export class Sheet extends entityClass(ObjectType.SHEET, Entity, {
  name: text,
  options: record<SheetOptions>(),
  size: record<{ height: number; width: number }>(),
  /** Among the sheets of its plan. */
  position: integer,
  sheetIdForVersion: text,
  status: text,
  version: text,
  /** The folder of what the viewer draws, in the file storage. */
  urlConverted: text,
}) {
  /** A mark of the lists. The server knows nothing of it. */
  declare isRemoved: boolean;

  static {
    setUsualValues(this, { isRemoved: false });
  }

  private ownOptions?: SheetOptions;

  override get options(): SheetOptions | undefined {
    return this.ownOptions;
  }

  override set options(options: Partial<SheetOptions> | undefined) {
    this.ownOptions = options && { scale: 1, ...options };
  }
}
