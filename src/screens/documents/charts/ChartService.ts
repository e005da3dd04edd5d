import { QueryBuilder } from '~/server/rest/QueryBuilder';
import { RestService } from '~/server/rest/RestService';
import type { Dashboard } from './Dashboard';

const PATH = '/grafanalytics';

const rest = new RestService();

/** The main server speaks for the chart server: it gives the access token and lists what the user may see. */
export const ChartService = {
  getToken: (): Promise<string> => rest.get<string>(`${PATH}/token`).asPromise(),

  getDashboards: (token: string): Promise<Dashboard[]> =>
    rest.get<Dashboard[]>(`${PATH}/dashboards`, { headers: { 'x-grafana-token': token } }).asPromise(),

  /** The address contains the token, because a frame sends no headers. Keep it out of logs. */
  createChartUrl: (url: string, projectId: string | null | undefined, token: string): string =>
    QueryBuilder.addParams(url, { 'var-project': projectId, theme: 'light', api_key: token }),
};
