import type { ContextParts } from '~/data/core/ContextDescription';
import type { Changes, Update } from '~/data/core/CRUDRepository';
import type { Tag } from './Tag';

export class TagController {
  private readonly service;

  constructor({ service }: Pick<ContextParts<Tag, unknown, unknown>, 'service'>) {
    this.service = service;
  }

  createTag(tag: Changes<Tag>): Promise<Tag> {
    return this.service.create(tag);
  }

  updateTag(changes: Update<Tag>): Promise<Tag> {
    return this.service.update(changes);
  }
}
