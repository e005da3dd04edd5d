import type { Pagination } from '../ReadOptions';

const IDS_PER_REQUEST = 100;

export const PaginationUtils = {
  create: (limit?: number, offset?: number): Pagination => ({ limit, offset }),

  /** Moves the page forward in place. */
  makeStep(pagination: Pagination, step: number): Pagination {
    pagination.offset = (pagination.offset || 0) + step;
    return pagination;
  },

  /** Asks for the ids piece by piece, one request after another. Takes them out of the given list. */
  async requestWithPagination<T>(
    ids: string[],
    request: (ids: string[]) => Promise<readonly T[]>,
    chunk = IDS_PER_REQUEST,
  ): Promise<T[]> {
    const answers: (readonly T[])[] = [];
    while (ids.length) answers.push(await request(ids.splice(0, chunk)));
    return answers.flat() as T[];
  },
};
