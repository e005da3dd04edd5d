import { action, actionBound, computed, makeObservable, observableRef } from 'mobx';
import { latestOnly } from '~/kernel/values/latestOnly';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { FieldSpecification } from '~/data/core/specification/FieldSpecification';
import { Operators } from '~/data/core/specification/Operators';
import type { Specification } from '~/data/core/specification/Specification';
import { type LazySelectionParams, LazySelectionPresenter } from './LazySelectionPresenter';
import type { TreeRecord } from './ViewRecord';

/** A selection that walks a tree of folders, one level at a time. */
export abstract class LazyTreeSelectionPresenter<
  Entity extends { id: string },
  Item extends TreeRecord = Entity & TreeRecord,
> extends LazySelectionPresenter<Entity, Item> {
  private folder: Item | undefined = undefined;
  private readonly stepsBack = latestOnly();

  constructor(params?: LazySelectionParams<Entity, Item>) {
    super(params);
    makeObservable<this, 'folder' | 'enter'>(this, {
      folder: observableRef,
      isBackEnabled: computed,
      setCurrentFolder: action,
      enter: action,
      onSelectFolder: actionBound,
      onBackClick: actionBound,
    });
  }

  /** Undefined at the top level. */
  get currentFolder(): Item | undefined {
    return this.folder;
  }

  get isBackEnabled(): boolean {
    return Boolean(this.folder);
  }

  abstract getFolderById(id: string, type?: string | null): Promise<Entity | null | undefined>;

  /** Stores a copy, so that setting the same folder again also counts as a change and reloads the list. */
  setCurrentFolder(folder: Item | undefined): void {
    this.stepsBack.drop();
    this.folder = folder && { ...folder };
  }

  onSelectFolder(folder: Item): void {
    this.enter(folder);
  }

  async onBackClick(): Promise<void> {
    const { folder } = this;
    if (!folder) return;
    if (!folder.parentId) return this.enter(undefined);
    this.clear();
    this.setIsLoading(true);
    const isNewest = this.stepsBack.next();
    let next: Item | undefined = folder;
    try {
      const parent = await this.getFolderById(folder.parentId, folder.parentType);
      next = parent ? (this.toViewDto([parent])[0] ?? folder) : undefined;
    } catch (failure) {
      if (isNewest()) this.onRequestError(failure);
    }
    if (isNewest()) this.enter(next);
  }

  override getTitle(): string {
    return this.folder?.name ?? super.getTitle();
  }

  /** The ancestry of the entities in the current folder. */
  getCurrentAncestry(): string {
    return PathUtils.getEntityPath(this.folder);
  }

  /** Matches everything below the current folder, at any depth. */
  getSearchAncestrySpecification(): Specification {
    return new FieldSpecification('ancestry', Operators.STARTS_WITH, this.getCurrentAncestry());
  }

  override onClose(): void {
    super.onClose();
    this.setCurrentFolder(undefined);
  }

  protected override readInputs(): unknown {
    return this.folder;
  }

  private enter(folder: Item | undefined): void {
    this.clear();
    this.setIsLoading(true);
    this.setCurrentFolder(folder);
  }
}
