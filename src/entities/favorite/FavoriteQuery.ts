import { Query } from '~/data/core/specification/Query';
import { SpecificationBuilder } from '~/data/core/specification/SpecificationBuilder';
import type { Favorite } from './Favorite';

/** Looks favourites up by the path of the marked entity. */
export class FavoriteQuery extends Query<Favorite> {
  async isExist(path: string): Promise<boolean> {
    return Boolean(await this.getByPath(path));
  }

  async getByPath(path: string): Promise<Favorite | undefined> {
    const [favorite] = await this.getSelectionByAncestry(path).limit().getItems();
    return favorite;
  }

  getAllByType(entityType: string): Promise<Favorite[]> {
    return this.getWhere(new SpecificationBuilder().field('entityType').equals(entityType).asSpecification());
  }
}
