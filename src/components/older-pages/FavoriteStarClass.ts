import { Broadcast } from '~/kernel/base/Broadcast';
import { guid } from '~/kernel/values/guid';
import { latestOnly } from '~/kernel/values/latestOnly';
import { PathUtils } from '~/kernel/values/objects/PathUtils';
import { showFailure } from '~/server/rest/failures/showFailure';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { awaitStartContexts } from '~/data/start/awaitStartContexts';
import type { Elements } from '~/page-framework/dom/dom';
import { kvclick } from '~/page-framework/dom/kvclick';
import type { FavoriteParams, HeaderStar } from '~/page-framework/header/makeHeaderParts';
import { Overflow } from '~/page-framework/pages/Overflow';
import { FavoriteEvents } from '~/vocabulary/events/entities/FavoriteEvents';
import { ObjectType } from '~/vocabulary/ObjectType';

export interface FavoriteStarParams extends FavoriteParams {
  /** The page's header. */
  content?: Elements;
  button?: Elements;
}

/** The star in a page's header: marks what the page shows as a favourite. */
export class FavoriteStarClass implements HeaderStar {
  private params: FavoriteStarParams = {};
  private readonly namespace = `.fav-${guid()}` as const;
  private readonly checks = latestOnly();

  constructor(readonly name?: string) {}

  init(params: FavoriteStarParams = {}): void {
    this.params = params;
  }

  prepareContent(params: FavoriteStarParams): void {
    this.destroy();
    this.params = params;
    params.content?.addClass('use-favorite');
    Broadcast.on([FavoriteEvents.onDeleted, FavoriteEvents.onUpdated], this.namespace, () => void this.updateState());
    params.button?.on('kvclick.fav', (event) => {
      event.preventDefault();
      event.stopPropagation();
      kvclick.imPrevent();
      void this.toggle();
    });
  }

  async updateState(): Promise<void> {
    const { content } = this.params;
    if (!content) return;
    const isNewest = this.checks.next();
    const path = this.getPath();
    try {
      const isFavorite = path !== undefined && (await isMarked(path));
      if (!isNewest()) return;
      content.toggleClass('in-favorite', isFavorite);
      this.params.button?.attr('aria-pressed', String(isFavorite));
    } catch (failure) {
      if (isNewest()) showFailure(failure);
    }
  }

  destroy(): void {
    this.checks.drop();
    Broadcast.off(this.namespace);
    this.params.content?.removeClass('use-favorite');
    this.params.button?.off('.fav');
  }

  private getPath(): string | undefined {
    const { getCurrent, type } = this.params;
    const current = getCurrent?.();
    return current ? PathUtils.getEntityPath({ id: current.id, ancestry: current.ancestry, type }) : undefined;
  }

  /** Does not update the star: that happens when the favourite's event arrives. */
  private async toggle(): Promise<void> {
    const path = this.getPath();
    if (path === undefined) return;
    const cover = Overflow.getScreenInstance();
    cover.enable();
    try {
      const isFavorite = await isMarked(path);
      const favorites = DomainContextProvider.controllerByType(ObjectType.FAVORITE);
      await (isFavorite ? favorites.remove(path) : favorites.addToFavorites(path));
    } catch (failure) {
      showFailure(failure);
    } finally {
      cover.disable();
    }
  }
}

async function isMarked(path: string): Promise<boolean> {
  await awaitStartContexts();
  return DomainContextProvider.queryByType(ObjectType.FAVORITE).isExist(path);
}
