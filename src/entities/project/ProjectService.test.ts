import { afterEach, expect, test, vi } from 'vitest';
import { Suspend } from '~/kernel/base/Suspend';
import { AppConfig } from '~/kernel/config/AppConfig';
import { Http } from '~/server/older/Http';
import { ProjectService } from './ProjectService';

const { server, features } = AppConfig;
afterEach(() => void Object.assign(AppConfig, { server, features }));

const template = { type: 'act', templateId: 't', name: 'Act' };

test.each<[string, boolean, () => unknown, string, unknown?]>([
  [
    'a copy',
    false,
    () => ProjectService.cloneItem('a', 'b'),
    'POST /project/copy',
    { destination: ['b'], source: ['a'] },
  ],
  ['a new member', false, () => ProjectService.addUserToGroup('g', 'u'), 'POST /group/g/user/u', null],
  ['a member who leaves', false, () => ProjectService.removeUser('g', 'u'), 'DELETE /group/g/user/u'],
  ['the types of reports', false, () => ProjectService.getReportTypes('p'), 'GET /report/types/p'],
  ['a report', false, () => ProjectService.createReportByType('p', ['1']), 'POST /report/p', { remarks: ['1'] }],
  [
    'a report of the usual type',
    true,
    () => ProjectService.createReportByType('p', ['1'], { filters: {} }),
    'POST /typed/report/default/p',
    { remarks: ['1'] },
  ],
  [
    'a report that is attached to a task',
    true,
    () =>
      ProjectService.createReportByType('p', ['1'], {
        ...{ reportType: 'acts', reportTemplate: template, attachTo: '1', filters: { owner: 'u' } },
      }),
    'POST /typed/report/acts/p',
    { remarks: ['1'], ...template, filters: { owner: 'u' }, attachToTasks: ['1'], notifyByEmail: false },
  ],
])('%s goes to the present server', (_, taskReportType, send, request, body) => {
  AppConfig.server = { ...server, serviceUrl: 'https://main/rs', reportTypeServiceUrl: '/typed' };
  AppConfig.features = { ...features, taskReportType };
  const sent = vi.spyOn(Http, 'send').mockClear().mockReturnValue(new Suspend());
  send();
  const [first, options] = sent.mock.calls[0]!;
  const { url, type, data } = typeof first === 'string' ? { ...options, url: first } : first;
  expect(`${type} ${url}`).toBe(request.replace(' ', ' https://main/rs'));
  expect(data && JSON.parse(data as string)).toEqual(body);
});
