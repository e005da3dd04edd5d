import { makeObservable, observable, runInAction } from 'mobx';
import { latestOnly } from '~/kernel/values/latestOnly';
import { logFailure } from '~/server/rest/failures/logFailure';
import { tryAction } from '~/server/rest/failures/tryAction';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ObjectType } from '~/vocabulary/ObjectType';

/** Whether the entity with a certain path is among the user's favourites. */
export class FavoriteMark {
  isFavorite = false;
  private path = '';
  private readonly checks = latestOnly();

  constructor() {
    makeObservable(this, { isFavorite: observable });
  }

  follow(path: string): void {
    this.path = path;
    void this.initFavorite();
  }

  async initFavorite(): Promise<void> {
    const isNewest = this.checks.next();
    try {
      const isFavorite = await DomainContextProvider.queryByType(ObjectType.FAVORITE).isExist(this.path);
      if (isNewest()) runInAction(() => (this.isFavorite = isFavorite));
    } catch (failure) {
      logFailure('a favourite could not be read', failure);
    }
  }

  /** Flips at once. If the write fails, `failed` is shown and the mark is read again. */
  async toggle(failed: string): Promise<void> {
    const { path, isFavorite } = this;
    this.checks.drop();
    runInAction(() => (this.isFavorite = !isFavorite));
    const favorites = DomainContextProvider.controllerByType(ObjectType.FAVORITE);
    const isDone = await tryAction(async () => {
      await (isFavorite ? favorites.remove(path) : favorites.addToFavorites(path));
    }, failed);
    if (!isDone && path === this.path) await this.initFavorite();
  }
}
