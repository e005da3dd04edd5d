import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { ApplicationState } from '~/access/ApplicationState';
import { PlanStatus } from '~/entities/plan/PlanStatus';
import { settle, showMarkup, textsOf } from '~/page-framework/dom/testMarkup.testing';
import { AllPsdListClass } from './AllPsdListClass';

afterEach(() => void vi.restoreAllMocks());

test('the plans of a former project, when they come late, are not counted', async () => {
  onTestFinished(startDataSide.fill(async () => {}));
  const answers: ((count: number) => void)[] = [];
  const makePlan = (_: unknown, id: number) => ({ id: String(id), type: 'plan', status: PlanStatus.NORMAL });
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({
    getById: async (id: string) => ({ id }),
    getByIds: async () => [],
    getByParentPath: () =>
      new Promise((resolve) => answers.push((count) => resolve(Array.from({ length: count }, makePlan)))),
  } as never);
  const current = vi.spyOn(ApplicationState, 'getCurrentProjectId').mockReturnValue('former');
  const list = new AllPsdListClass();
  const place = showMarkup('<b kv-watch="escape(allCount)"></b>');
  list.prepareContent(place);
  onTestFinished(() => list.onHide());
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
