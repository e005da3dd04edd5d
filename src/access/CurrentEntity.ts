import { action, computed, makeObservable, observable, observableRef, runInAction } from 'mobx';
import { latestOnly } from '~/kernel/values/latestOnly';
import { EntityMapper } from '~/data/core/EntityMapper';
import type { TypedIdentifiable } from '~/data/core/TypedIdentifiable';

/** A level of the place where the user is: its id, and the entity once it has been read. */
export class CurrentEntity<E extends TypedIdentifiable> {
  id: string | null = null;
  entity: E | null = null;
  private readonly loads = latestOnly();

  constructor() {
    makeObservable(this, { id: observable, entity: observableRef, copy: computed, setId: action });
  }

  get copy(): E | null {
    return this.entity && EntityMapper.cloneEntity(this.entity);
  }

  setId(id: string | null): void {
    this.id = id;
  }

  /** Answers false when a newer load has begun. Without a way to read there is no entity. */
  async load(read?: (id: string) => Promise<E | null>): Promise<boolean> {
    const isNewest = this.loads.next();
    const entity = this.id && read ? await read(this.id) : null;
    if (!isNewest()) return false;
    runInAction(() => (this.entity = entity));
    return true;
  }
}
