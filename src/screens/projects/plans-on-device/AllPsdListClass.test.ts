import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { notify } from '~/kernel/ports/notify';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ApplicationState } from '~/access/ApplicationState';
import { PlanStatus } from '~/entities/plan/PlanStatus';
import { kvclick } from '~/page-framework/dom/kvclick';
import { settle, showMarkup, textsOf } from '~/page-framework/dom/testMarkup.testing';
import { PlanBGLoader } from '~/viewer/offline/PlanBGLoader';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { PlanBGLoaderEvents } from '~/vocabulary/events/plans/PlanBGLoaderEvents';
import { AllPsdListClass } from './AllPsdListClass';

afterEach(() => void vi.restoreAllMocks());

const makePlans = (count: number) =>
  Array.from({ length: count }, (_, id) => ({ id: String(id), type: 'plan', status: PlanStatus.NORMAL }));

function makeList(getByParentPath: () => Promise<object[]>) {
  onTestFinished(startDataSide.fill(async () => {}));
  const query = { getById: async (id: string) => ({ id }), getByIds: async () => [], getByParentPath };
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue(query as never);
  const current = vi.spyOn(ApplicationState, 'getCurrentProjectId').mockReturnValue('former');
  const list = new AllPsdListClass();
  const place = showMarkup(`
    <b kv-watch="escape(allCount)"></b>
    <ul kv-watch="repeat(items)"><li class="def-item" kv-watch="data-attr(id, id)"></li></ul>
    <button class="download"></button>`);
  list.prepareContent(place);
  onTestFinished(() => list.onHide());
  return { list, place, current };
}

test('the plans of a former project, when they come late, are not counted', async () => {
  const answers: ((count: number) => void)[] = [];
  const { list, place, current } = makeList(
    () => new Promise((resolve) => answers.push((count) => resolve(makePlans(count)))),
  );
  list.onShow();
  await expect.poll(() => answers).toHaveLength(1);
  list.onHide();
  current.mockReturnValue('present');
  list.onShow();
  await expect.poll(() => answers).toHaveLength(2);
  answers[1]!(2);
  await expect.poll(() => textsOf(place, 'b')).toEqual(['2']);
  answers[0]!(0);
  await settle();
  expect(textsOf(place, 'b')).toEqual(['2']);
});

test('plans that could not be read come once the connection is back; downloads meanwhile bring no more notices', async () => {
  const notices: string[] = [];
  onTestFinished(notify.fill((_, key) => void notices.push(key)));
  const read = vi.fn(async () => makePlans(2)).mockRejectedValueOnce({ status: 500, message: 'Server error' });
  const { list, place } = makeList(read);
  list.onShow();
  await expect.poll(() => notices).toHaveLength(1);
  vi.useFakeTimers();
  Broadcast.trig(PlanBGLoaderEvents.changeDownloadState, ['0']);
  await vi.advanceTimersByTimeAsync(300);
  vi.useRealTimers();
  expect(read).toHaveBeenCalledOnce();
  Broadcast.trig(OnlineCheckEvents.online);
  await expect.poll(() => textsOf(place, 'b')).toEqual(['2']);
  expect(notices).toHaveLength(1);
});

test('two versions of a drawing that have one name show when each was uploaded', async () => {
  const uploads = [new Date(2026, 2, 9, 8, 5), new Date(2026, 4, 20, 16, 30)].map(Number);
  const plans = makePlans(2).map((plan, index) => ({ ...plan, name: 'Floor 1', createdDate: uploads[index] }));
  const { list } = makeList(async () => plans);
  const rows = await new Promise<{ upload: string }[]>((resolve) => list.getItems(resolve));
  expect(rows.map(({ upload }) => upload)).toEqual(['09.03.2026 8:05', '20.05.2026 16:30']);
});

test('plans that are ticked one right after another are all downloaded, also by a tap right after the last', async () => {
  kvclick.install();
  const load = vi.spyOn(PlanBGLoader, 'loadPlans').mockResolvedValue();
  const { list, place } = makeList(async () => makePlans(3));
  list.onShow();
  await expect.poll(() => place.find('.def-item').length).toBe(3);
  for (const selector of ['[data-id=0]', '[data-id=1]', '[data-id=2]', '.download']) {
    for (const type of ['mousedown', 'mouseup']) {
      place.find(selector)[0]!.dispatchEvent(new MouseEvent(type, { bubbles: true }));
    }
  }
  expect(load.mock.calls).toEqual([[['0', '1', '2']]]);
});
