import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { notify } from '~/kernel/ports/notify';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { PermissionCollection } from '~/access/PermissionCollection';
import { ReportKind } from '~/entities/report/ReportKind';
import { Task } from '~/entities/task/Task';
import { dom } from '~/page-framework/dom/dom';
import { Route } from '~/page-framework/router/Route';
import { openReportCreator } from '../../documents/reports/creator/openReportCreator';
import { TaskListDocument } from './TaskListDocument';

vi.mock('../../documents/reports/creator/openReportCreator', () => ({ openReportCreator: vi.fn() }));

afterEach(() => void vi.restoreAllMocks());

test.each([
  ['task:read', ['system.forbiddenError'], 0],
  ['report:create', [], 1],
  ['task:report:generate', [], 1],
])('with the right "%s" a tap on the button says %j', (policy, notices, opened) => {
  vi.mocked(openReportCreator).mockClear();
  vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(true);
  vi.spyOn(PermissionCollection, 'getResultPolicyByPath').mockReturnValue(new Set([policy]));
  const heard: string[] = [];
  onTestFinished(notify.fill((_, key) => void heard.push(key)));
  const content = dom.parse('<div><button class="btn-generate-document">Generate</button></div>');
  const task = EntityMapper.toDomainEntity(Task, { id: 't1', code: '9' });
  const source = { getTasks: () => [task], getProjectId: () => 'tower', getFilters: () => ({}) };
  new TaskListDocument(source).prepareContent(content);
  content.find('button').trigger('kvclick');
  expect(heard).toEqual(notices);
  expect(openReportCreator).toHaveBeenCalledTimes(opened);
});

test.each([
  ['in the current project is about that', '/site:PROJECT/tower:PROJECT', 'site'],
  ['of a plan in another building is about its own', '/mill:PROJECT/plan:PLAN/sheet:SHEET', 'mill'],
])('the document of a list %s', async (_, ancestry, projectId) => {
  vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(true);
  vi.spyOn(PermissionCollection, 'getResultPolicyByPath').mockReturnValue(new Set(['report:create']));
  const createReport = vi.fn(() => new Promise<never>(() => {}));
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue({ createReport } as never);
  const content = dom.parse('<div><button class="btn-generate-document">Generate</button></div>');
  const task = EntityMapper.toDomainEntity(Task, { id: 't1', ancestry });
  const source = { getTasks: () => [task], getProjectId: () => 'site', getFilters: () => ({}) };
  new TaskListDocument(source).prepareContent(content);
  content.find('button').trigger('kvclick');
  vi.mocked(openReportCreator).mock.lastCall![0].onApply({ reportKind: ReportKind.EXCEL } as never);
  expect(createReport).toHaveBeenCalledWith(expect.objectContaining({ projectId }));
});

test('a search that was typed just before the tap limits the document; one in another place does not', async () => {
  vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(true);
  vi.spyOn(PermissionCollection, 'getResultPolicyByPath').mockReturnValue(new Set(['report:create']));
  const location = vi.spyOn(Route, 'location').mockReturnValue('#/site');
  const createReport = vi.fn(async () => ({}));
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue({ createReport } as never);
  const content = dom.parse('<div><button class="btn-generate-document">Generate</button></div>');
  const task = EntityMapper.toDomainEntity(Task, { id: 't1' });
  let titleOrCode = '';
  const source = { getTasks: () => [task], getProjectId: () => 'site', getFilters: () => ({ titleOrCode }) };
  new TaskListDocument(source).prepareContent(content);
  const make = async () => {
    vi.mocked(openReportCreator).mock.lastCall![0].onApply({ reportKind: ReportKind.EXCEL } as never);
    await expect.poll(() => content.find('.progress').length).toBe(0);
  };

  content.find('button').trigger('kvclick');
  titleOrCode = 'wall';
  await make();
  expect(createReport).toHaveBeenLastCalledWith(expect.objectContaining({ filters: { titleOrCode: 'wall' } }));
  content.find('button').trigger('kvclick');
  titleOrCode = '';
  location.mockReturnValue('#/mill');
  await make();
  expect(createReport).toHaveBeenLastCalledWith(expect.objectContaining({ filters: { titleOrCode: 'wall' } }));
});
