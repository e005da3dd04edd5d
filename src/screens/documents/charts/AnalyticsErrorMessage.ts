import type { words } from './words';

/** What takes the place of the charts. */
export const AnalyticsErrorMessage = {
  CHART_LIST_IS_EMPTY: 'project.analytics.noCharts',
  NO_CONNECTION: 'project.analytics.noConnection',
  LOADING_ERROR: 'project.analytics.loadError',
} as const satisfies Record<string, Parameters<typeof words.text>[0]>;

export type AnalyticsErrorMessage = (typeof AnalyticsErrorMessage)[keyof typeof AnalyticsErrorMessage];
