import { SortOrder } from '~/vocabulary/SortOrder';

export class Sort {
  constructor(
    readonly field: string,
    readonly order: SortOrder,
  ) {}

  static asc(field: string): Sort {
    return new Sort(field, SortOrder.ASCENDING);
  }

  static dsc(field: string): Sort {
    return new Sort(field, SortOrder.DESCENDING);
  }
}
