/** What the container holds for the whole app, by name. */
export const ApplicationDiType = {
  IQueryService: 'IQueryService',
} as const;
