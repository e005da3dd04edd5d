import { ClientException } from '~/kernel/base/ClientException';
import type { ArchiveServiceClass } from '../rest/ArchiveServiceClass';
import type { Changes, CRUDRepository } from './CRUDRepository';
import { EntityMapper } from './EntityMapper';
import type { TypedIdentifiable } from './TypedIdentifiable';

/** Writes a type of entity. Controllers stand on it. */
export class AbstractApplicationService<E extends TypedIdentifiable = TypedIdentifiable> {
  constructor(
    protected readonly repository: CRUDRepository<E>,
    private readonly archive: Pick<ArchiveServiceClass, 'erase' | 'restore'>,
    private readonly type: string,
  ) {}

  create(item: Changes<E>): Promise<E> {
    return this.repository.create(item);
  }

  /**
   * Takes the id and what is to change. Only the difference from the stored item is sent, and that follows a write only with
   * the server's event: who takes a change back before it has come tells in `former` what the server has by now.
   */
  async update(changes: Changes<E>, former: Changes<E> = {}): Promise<E> {
    const current = await this.repository.getById(changes.id);
    if (!current) throw new ClientException('Item for update not found');
    return this.repository.update(EntityMapper.updateFields(current, former), changes);
  }

  /** Puts the items into the archive. */
  remove(ids: readonly string[]): Promise<boolean> {
    return this.repository.remove(ids);
  }

  /** Deletes archived items for good. */
  erase(ids: readonly string[]): Promise<unknown> {
    return this.archive.erase(ids, this.type);
  }

  restore(ids: readonly string[]): Promise<unknown> {
    return this.archive.restore(ids, this.type);
  }
}
