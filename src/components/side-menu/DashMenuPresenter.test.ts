import { afterEach, beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { AppConfig } from '~/kernel/config/AppConfig';
import { Helper } from '~/kernel/Helper';
import { Acl } from '~/access/Acl';
import { hasSchedule } from '~/entities/hasSchedule';
import { hasViews } from '~/entities/hasViews';
import { hasCheckboards } from '~/entities/hasCheckboards';
import { Navigation } from '~/page-framework/pages/Navigation';
import { PageInstanceStorage } from '~/page-framework/pages/PageInstanceStorage';
import { RouteCommander } from '~/page-framework/router/RouteCommander';
import { MenuItemEvents } from '~/vocabulary/events/pages/MenuItemEvents';
import type { PageId } from '~/vocabulary/PageId';
import { hostPage } from '../root/hostPage';
import { DashMenuPresenter } from './DashMenuPresenter';
import { PAGE_ID } from './PAGE_ID';

const USUAL = ['dashboard-projects', 'favorite', 'help', 'app-settings'];
const SWITCHES: Partial<Record<PageId, () => boolean>> = {
  schedule: hasSchedule,
  'checkboard-list': hasCheckboards,
  'view-list': hasViews,
};

beforeAll(() => {
  const ids = Object.values(PAGE_ID).filter((id) => id !== PAGE_ID.REPORT);
  for (const id of ids) PageInstanceStorage.savePage(hostPage({ id, isOn: SWITCHES[id], load: async () => () => {} }));
});
afterEach(() => void vi.restoreAllMocks());

function makeMenu(features: object, readItems?: ConstructorParameters<typeof DashMenuPresenter>[0]) {
  const server = { ...AppConfig.server, additionalServiceUrl: 'https://platform' };
  Object.assign(AppConfig, { features, server, hiddenPages: [] });
  const menu = new DashMenuPresenter(readItems);
  onTestFinished(() => menu.destroy());
  return menu;
}

test.each([
  { why: 'nothing is switched on, and the app has no page of reports', features: {} },
  { why: 'a page is hidden', features: { schedule: true }, hidden: ['help'], more: ['schedule'] },
  { why: 'a switch without the right', features: { msproject: true } },
  { why: 'a switch with the right', features: { msproject: true }, hasRight: true, more: ['msp-tasks'] },
  { why: 'views in a browser', features: { view: true }, more: ['view-list'] },
  { why: 'views on a phone', features: { view: true }, isPhone: true },
])('the entries: $why', ({ features, hidden = [], more = [], hasRight = false, isPhone = false }) => {
  const menu = makeMenu(features);
  AppConfig.hiddenPages = hidden;
  vi.spyOn(Acl, 'hasAccess').mockReturnValue(hasRight);
  vi.spyOn(Helper, 'isNative', 'get').mockReturnValue(isPhone);
  menu.requestPages();
  const shown = [...USUAL, ...more].filter((id) => !AppConfig.hiddenPages.includes(id));
  expect(menu.pages.map(({ id }) => id).toSorted()).toEqual(shown.toSorted());
});

test("the organisation's views stand in their order, follow the server, and the open one is marked", async () => {
  const items = [
    { viewId: 'b', order: 2 },
    { viewId: 'a', order: 2 },
  ];
  const readItems = vi.fn(async () => items);
  const menu = makeMenu({ menuItems: true }, readItems);
  const ids = () => menu.customPages.map(({ id }) => id);
  await menu.requestCustomPages();
  expect(ids()).toEqual(['viewb', 'viewa']);

  items.push({ viewId: 'c', order: 1 });
  Broadcast.trig(MenuItemEvents.onCreated, { id: 'new' });
  await expect.poll(ids).toEqual(['viewc', 'viewb', 'viewa']);

  vi.spyOn(Navigation, 'getCurrentPage').mockReturnValue(PageInstanceStorage.getPageById('view'));
  vi.spyOn(RouteCommander, 'getKey').mockImplementation((key) => (key === 'view-id' ? 'a' : undefined));
  menu.onShow();
  expect(menu.currentPageId).toBe('viewa');

  menu.destroy();
  Broadcast.trig(MenuItemEvents.onRemove, {});
  expect(readItems).toHaveBeenCalledTimes(2);
});
