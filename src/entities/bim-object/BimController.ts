import type { ContextParts } from '~/data/core/ContextDescription';
import type { Changes, Update } from '~/data/core/CRUDRepository';
import type { BimObject } from './BimObject';

export class BimController {
  private readonly service;

  constructor({ service }: Pick<ContextParts<BimObject, unknown, unknown>, 'service'>) {
    this.service = service;
  }

  /** The server derives the ancestry from `parentId` and `parentType`. */
  create(object: Changes<BimObject>): Promise<BimObject> {
    return this.service.create(object);
  }

  update(changes: Update<BimObject> & { id: string }): Promise<BimObject> {
    return this.service.update(changes);
  }
}
