import { expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { DateUtils } from '~/kernel/dates/DateUtils';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { ApplicationState } from '~/access/ApplicationState';
import { PermissionCollection } from '~/access/PermissionCollection';
import type { Project } from '~/entities/project/Project';
import { project, setPlaces } from '~/page-framework/project/testPlaces.testing';
import { ProjectEntriesEvents } from '~/vocabulary/events/entities/ProjectEntriesEvents';
import { AnalyticsScreenViewModel } from './AnalyticsScreenViewModel';
import { AnalyticsTabClass } from './AnalyticsTabClass';
import { ChartService } from './ChartService';
import { ChartToken } from './ChartToken';
import type { Dashboard } from './Dashboard';
import { groupDashboards } from './groupDashboards';

const dashboard = (title: string, folderId?: Dashboard['folderId'], folderTitle?: string): Dashboard => ({
  id: title,
  title,
  url: '/d',
  folderId,
  folderTitle,
});

test('numbered folders come first, and a folder without a title takes that of its first chart', () => {
  const list = [
    dashboard('a', 12, 'Quality'),
    dashboard('b'),
    dashboard('c', 'x1', 'Costs'),
    dashboard('d', 3),
    dashboard('e', 12, 'Quality'),
  ];
  expect(groupDashboards(list).map(({ title, dashboards }) => [title, ...dashboards.map(({ id }) => id)])).toEqual([
    ['d', 'd'],
    ['Quality', 'a', 'e'],
    ['General', 'b'],
    ['Costs', 'c'],
  ]);
});

test.each([
  ['https://charts/d/1', 'p1', 'https://charts/d/1?var-project=p1&theme=light&api_key=key'],
  ['https://charts/d/1?orgId=2', 'p1', 'https://charts/d/1?orgId=2&var-project=p1&theme=light&api_key=key'],
  ['https://charts/d/1', null, 'https://charts/d/1?theme=light&api_key=key'],
])('%s of the project %s', (url, projectId, address) => {
  expect(ChartService.createChartUrl(url, projectId, 'key')).toBe(address);
});

test("a token that arrives after the logout is not the next user's", async () => {
  const answers: ((token: string) => void)[] = [];
  const token = new ChartToken(() => new Promise((resolve) => answers.push(resolve)));
  const [first, joined] = [token.get(), token.get()];
  token.forget();
  const next = token.get();
  expect(answers).toHaveLength(2);
  answers[1]!('second');
  answers[0]!('first');
  expect(await Promise.all([first, joined, next])).toEqual(['', '', 'second']);
  expect(await token.get()).toBe('second');
});

test('"Reload" shows the chart after a failed list, and with a new token after a restart of the chart server', async () => {
  vi.spyOn(ApplicationState, 'getCurrentProjectId').mockReturnValue('tower');
  vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(true);
  onTestFinished(() => void vi.restoreAllMocks());
  let tokens = 0;
  let answer = () => {};
  const getDashboards = vi
    .fn(() => new Promise<Dashboard[]>((resolve) => (answer = () => resolve([dashboard('a')]))))
    .mockRejectedValueOnce(new Error('no answer'));
  const viewModel = new AnalyticsScreenViewModel({ getToken: async () => `t${++tokens}`, getDashboards });
  const shownToken = () => expect.poll(() => new URLSearchParams(viewModel.chartUrl.split('?')[1]).get('api_key'));
  viewModel.onShow();
  onTestFinished(() => viewModel.onHide());
  await expect.poll(() => viewModel.errorMessage).not.toBe('');

  viewModel.onReload();
  await expect.poll(() => getDashboards.mock.calls.length).toBe(2);
  // An impatient second press, during the load.
  viewModel.onReload();
  answer();
  await shownToken().toBe('t2');
  expect(viewModel.errorMessage).toBe('');
  viewModel.onReload();
  await shownToken().toBe('t3');
  expect(getDashboards).toHaveBeenCalledTimes(2);
});

test('a project whose chart fails does not show the chart of the former one, which returns with it', async () => {
  const current = vi.spyOn(ApplicationState, 'getCurrentProjectId').mockReturnValue('tower');
  vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(true);
  const now = vi.spyOn(DateUtils, 'getNowTimestamp');
  onTestFinished(() => void vi.restoreAllMocks());
  const getToken = vi.fn(async () => 'token');
  const viewModel = new AnalyticsScreenViewModel({ getToken, getDashboards: async () => [dashboard('a')] });
  viewModel.onShow();
  onTestFinished(() => viewModel.onHide());
  await expect.poll(() => viewModel.chartUrl).toContain('tower');

  // By then the token has run out.
  now.mockReturnValue(Date.now() + 7_200_000);
  getToken.mockRejectedValueOnce(new Error('no answer'));
  current.mockReturnValue('parking');
  viewModel.updateDashboards();
  await expect.poll(() => viewModel.errorMessage).not.toBe('');
  expect(viewModel.chartUrl).toBe('');
  current.mockReturnValue('tower');
  viewModel.updateDashboards();
  await expect.poll(() => viewModel.chartUrl).toContain('tower');
});

test('closing the panel clears the search', () => {
  const viewModel = new AnalyticsScreenViewModel();
  viewModel.onChangeSelectorState();
  viewModel.onSearchChange('issues');
  viewModel.onHide();
  expect([viewModel.isSelectorOpen, viewModel.searchValue]).toEqual([false, '']);
});

test('the page names its project once the rights to it are known, and follows its name', async () => {
  onTestFinished(startDataSide.fill(async () => {}));
  // A phone finds no project before.
  const places: Project[] = [];
  setPlaces({}, places);
  vi.spyOn(PermissionCollection, 'waitLoadPermissions').mockImplementation((done) => {
    places[0] ??= project('tower');
    done?.(false);
  });
  vi.spyOn(ApplicationState, 'getCurrentParentId').mockReturnValue('tower');
  const tab = new AnalyticsTabClass();
  let shownName: string | undefined;
  tab.init({ onLoaded: (place) => (shownName = place?.name) });
  tab.onShow();
  onTestFinished(() => tab.onHide());
  await tab.updateList();
  expect(shownName).toBe('tower');

  places[0] = project('tower', undefined, { name: 'North tower' });
  Broadcast.trig(ProjectEntriesEvents.onProjectUpdated, { id: 'tower' });
  await expect.poll(() => shownName).toBe('North tower');
});
