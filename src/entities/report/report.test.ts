import { expect, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { StandardContext } from '~/data/core/StandardContext';
import { ArchiveServiceClass } from '~/data/rest/ArchiveServiceClass';
import { RecordingRestService } from '~/data/rest/RecordingRestService.testing';
import { ReportContextClass } from './ReportContextClass';

function makeReports(answer: (request: string, body: unknown) => unknown = () => ({ id: 'new' })) {
  const rest = new RecordingRestService(answer);
  const ground = { restService: rest, archive: new ArchiveServiceClass(rest), bus: new EventBus('reports-test') };
  return { rest, reports: new StandardContext(ReportContextClass, ground).controller() };
}

test('the request names the day that the user picked, the filters in force, and one way of delivery', async () => {
  const { rest, reports } = makeReports();
  const date = new Date(2026, 2, 5, 23, 30);
  await reports.createReport(
    { projectId: 'tower', templateId: 't', name: 'Act', number: '7', date, filters: { ids: ['a'] } },
    'a',
  );
  await reports.createEmailReport({ filters: {} }, 'a');
  await reports.createEmailReport({ date: null });
  await reports.createReport({});
  expect(rest.bodies).toEqual([
    {
      ...{ projectId: 'tower', templateId: 't', name: 'Act', number: '7' },
      ...{ reportDate: Date.UTC(2026, 2, 5), filters: { ids: ['a'] } },
      ...{ notifyByEmail: false, attachToTasks: ['a'] },
    },
    { reportDate: null, notifyByEmail: false, attachToTasks: ['a'] },
    { reportDate: null, notifyByEmail: true },
    { reportDate: null },
  ]);
});

test.each([
  ['whose answer is lost may have been made', true, 'system.mayBeCreated'],
  ['is not made without a connection', false, 'Network Error'],
])('a document %s', async (_, isOnline, message) => {
  vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(isOnline);
  const { reports } = makeReports(() => {
    throw { code: 1000, message: 'Network Error' };
  });
  await expect(reports.createReport({})).rejects.toMatchObject({ message });
});

test('many reports are removed in pieces, and the first refusal ends it', async () => {
  const ids = Array.from({ length: 450 }, (_, index) => `r${index}`);
  const refusal = { status: 500, message: 'Server error' };
  let isRefusing = false;
  const remove = vi.fn((_: string, piece: unknown) => {
    if (isRefusing && (piece as string[]).includes('r200')) throw refusal;
    return piece;
  });
  const { reports } = makeReports(remove);
  expect(await reports.removeReports(ids)).toEqual(ids);
  expect(remove.mock.calls.map(([, piece]) => (piece as string[]).length)).toEqual([200, 200, 50]);

  isRefusing = true;
  remove.mockClear();
  await expect(reports.removeReports(ids)).rejects.toEqual({ errorData: refusal, processedIds: ids.slice(0, 200) });
  expect(remove).toHaveBeenCalledTimes(2);
  expect(() => reports.removeReport('')).toThrow("Can't remove report with empty id");
});
