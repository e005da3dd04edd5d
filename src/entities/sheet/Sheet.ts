import { Entity } from '~/data/core/entity/Entity';
import { entityClass } from '~/data/core/entity/entityClass';
import { integer, record, text } from '~/data/core/entity/fields';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { SheetOptions } from './SheetOptions';

export interface Size {
  height: number;
  width: number;
}

/** A page of a plan. */
export class Sheet extends entityClass(ObjectType.SHEET, Entity, {
  name: text,
  options: record<SheetOptions>(),
  size: record<Size>(),
  /** Its position among the sheets of its plan. */
  position: integer,
  sheetIdForVersion: text,
  status: text,
  version: text,
  /** The folder of what the viewer draws, in the file storage. */
  urlConverted: text,
}) {
  /** UI state for the lists, never sent to the server. */
  isRemoved = false;

  private ownOptions?: SheetOptions;

  override get options(): SheetOptions | undefined {
    return this.ownOptions;
  }

  override set options(options: Partial<SheetOptions> | undefined) {
    this.ownOptions = options && { scale: 1, ...options };
  }
}
