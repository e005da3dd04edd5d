import { action, computed, makeObservable, observable, observableRef, runInAction } from 'mobx';
import { latestOnly } from '~/kernel/values/latestOnly';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import type { Entity } from '~/data/core/entity/Entity';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { ObjectType } from '~/vocabulary/ObjectType';

/** The current project or folder: its id, and the entity once it has been loaded. */
export class CurrentEntity<E extends Entity> {
  id: string | null = null;
  entity: E | null = null;
  private readonly loads = latestOnly();
  /** The moves received since the running load began. They are reapplied to its result, which may be older. */
  private moves?: [projectId: string, ancestry: string][];

  constructor(private readonly onLoaded?: (entity: E | null) => void) {
    makeObservable(this, { id: observable, entity: observableRef, copy: computed, setId: action, followMove: action });
  }

  get copy(): E | null {
    return this.entity && EntityMapper.cloneEntity(this.entity);
  }

  setId(id: string | null): void {
    this.id = id;
  }

  /** Updates the ancestry at once when a project moves: rights are checked by path, and have moved with the project. */
  followMove(projectId: string, ancestry: string): void {
    this.moves?.push([projectId, ancestry]);
    if (!this.entity) return;
    const project = { id: projectId, type: ObjectType.PROJECT };
    const [, below] = (this.entity.ancestry ?? '').split(PathUtils.getEntityPath(project));
    if (below === undefined && this.entity.id !== projectId) return;
    const moved = EntityMapper.cloneEntity(this.entity);
    moved.ancestry = below === undefined ? ancestry : PathUtils.getEntityPath({ ...project, ancestry }) + below;
    this.entity = moved;
  }

  /** The result is discarded if a newer load has begun. Without `read`, the entity is cleared. */
  async load(read?: (id: string) => Promise<E | null>): Promise<void> {
    const isNewest = this.loads.next();
    const moves: typeof this.moves = (this.moves = []);
    const entity = this.id && read ? await read(this.id) : null;
    if (!isNewest()) return;
    this.moves = undefined;
    runInAction(() => {
      this.entity = entity;
      for (const move of moves) this.followMove(...move);
    });
    this.onLoaded?.(this.entity);
  }
}
