type Value = string | number | boolean | null | undefined;

export type QueryParams = Readonly<Record<string, Value | readonly Value[]>>;

const NEXT_SORT = '&sort=';

/**
 * Keeps a value from adding parameters. Browsers drop tabs and line breaks from addresses, and send braces and brackets
 * as they are, which strict servers refuse.
 */
const escapeValue = (value: string) => value.replace(/[&#+%{}|\\^`[\]\p{Cc}]/gu, encodeURIComponent);

export const QueryBuilder = {
  /** Appends parameters to a path. Missing values and empty texts are left out; a list is joined by ",". */
  addParams(path: string, params: QueryParams): string {
    const query = Object.entries(params)
      .filter(([, value]) => value !== null && value !== undefined && value !== '')
      .map(([key, value]) => {
        // Several sort orders arrive as one string, already joined by `NEXT_SORT`, which must not be escaped.
        const values = key === 'sort' ? String(value).split(NEXT_SORT) : [String(value)];
        return `${key}=${values.map(escapeValue).join(NEXT_SORT)}`;
      })
      .join('&');
    if (!query) return path;
    return path + (path.includes('?') ? '&' : '?') + query;
  },
};
