import type { ArchiveServiceClass } from '../rest/ArchiveServiceClass';
import type { Changes, CRUDRepository, Update } from './CRUDRepository';
import type { TypedIdentifiable } from './entity/TypedIdentifiable';

/** The write operations of one type of entity, which its controller calls. */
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
   * Takes the id and the fields to set. Name only what the user has changed: a stale value of another field would be
   * sent too.
   */
  update(changes: Update<E>): Promise<E> {
    return this.repository.update(changes, changes);
  }

  /** Puts the items into the archive. */
  remove(ids: readonly string[], leaderId?: string): Promise<boolean> {
    return this.repository.remove(ids, leaderId);
  }

  /** Deletes archived items for good. */
  erase(ids: readonly string[]): Promise<unknown> {
    return this.repository.inOrder(ids, () => this.archive.erase(ids, this.type));
  }

  restore(ids: readonly string[]): Promise<unknown> {
    return this.repository.inOrder(ids, () => this.archive.restore(ids, this.type));
  }
}
