import type { ContextParts } from '~/data/core/ContextDescription';
import type { Favorite } from './Favorite';

/** Marks and unmarks entities by their path. */
export class FavoriteController {
  private readonly service;

  constructor({ service }: Pick<ContextParts<Favorite, unknown, unknown>, 'service'>) {
    this.service = service;
  }

  addToFavorites(path: string): Promise<Favorite> {
    return this.service.create({ ancestry: path });
  }

  /** For favourites, the server expects the path in place of an id. */
  remove(path: string): Promise<boolean> {
    return this.service.remove([path]);
  }
}
