import { type Filters, matchAll } from '~/data/core/specification/matchAll';
import { Query } from '~/data/core/specification/Query';
import type { ReadOptions } from '~/data/core/ReadOptions';
import type { Tag } from './Tag';

export class TagQuery extends Query<Tag> {
  getWhereTags(filters: Filters, options?: ReadOptions): Promise<Tag[]> {
    return this.search(matchAll(filters), options);
  }
}
