import { type Filters, matchAll } from '~/data/core/specification/matchAll';
import { Query } from '~/data/core/specification/Query';
import type { ReadOptions } from '~/data/core/ReadOptions';
import type { Form } from './Form';

export class FormQuery extends Query<Form> {
  /** The forms whose fields contain the given values: `{ tags: id }` finds those with that tag. */
  getWhereForms(filters: Filters, options?: ReadOptions): Promise<Form[]> {
    return this.search(matchAll(filters, 'contains'), options);
  }
}
