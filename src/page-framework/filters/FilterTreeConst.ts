export const FilterTreeConst = {
  TYPE: { GROUP: 'group', FILTER: 'filter' },
  /** Devices keep these numbers with their stored filters. */
  STATE: { ENABLED: 1, DISABLED: 0 },
  DEFAULT_VALUE: '',
} as const;
