/** The operators that REST parameters name: "dueDate.lte=...". All others travel as "field=value". */
export const FILTER_OPERATOR = { gt: 'gt', gte: 'gte', lt: 'lt', lte: 'lte' } as const;
