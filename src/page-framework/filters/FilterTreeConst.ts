export const FilterTreeConst = {
  TYPE: { GROUP: 'group', FILTER: 'filter' },
  /** Do not change these numbers: they are part of the filters stored on devices. */
  STATE: { ENABLED: 1, DISABLED: 0 },
  DEFAULT_VALUE: '',
} as const;
