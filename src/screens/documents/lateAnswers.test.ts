import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { Broadcast } from '~/kernel/base/Broadcast';
import { Suspend } from '~/kernel/base/Suspend';
import { awaitTokenRenewal } from '~/kernel/ports/awaitTokenRenewal';
import { notify } from '~/kernel/ports/notify';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { CurrentUser } from '~/server/session/CurrentUser';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { Acl } from '~/access/Acl';
import { ReportController } from '~/entities/report/ReportController';
import type { StrapiReportTemplate } from '~/entities/strapi-report-template/StrapiReportTemplate';
import type { Task } from '~/entities/task/Task';
import { dom } from '~/page-framework/dom/dom';
import { Notify } from '~/components/notices/Notify';
import { TaskDocument } from '~/screens/tasks/dialog/TaskDocument';
import { TaskListDocument } from '~/screens/tasks/list/TaskListDocument';
import { DownloadService } from '~/viewer/DownloadService';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { PostsPresenter } from './feed/PostsPresenter';
import type { OnUploadEnd } from './field/DocumentUIController';
import { ReportListPresenter } from './reports/list/ReportListPresenter';
import type { ChosenReport } from './reports/creator/ReportCreatorViewModel';
import { openReportCreator } from './reports/creator/openReportCreator';
import { CreateReportDialogPresenter } from './templates/CreateReportDialogPresenter';

vi.mock('./reports/creator/openReportCreator', () => ({ openReportCreator: vi.fn() }));

const REPORT = { reportKind: 'excel', name: 'Act' } as unknown as ChosenReport;
const TASK = { id: 't1', projectId: 'tower' } as Task;
const REFUSAL = { status: 401, message: 'No session', responseText: '{"code":1005,"message":"No session"}' };
const MANY = Array.from({ length: 450 }, (_, index) => `r${index}`);

let requests: number;
let settle: { accept: (answer: unknown) => void; refuse: () => void };
let effects: unknown[];

function send(): Promise<never> {
  requests++;
  return new Promise((resolve, reject) => {
    // oxlint-disable-next-line typescript/prefer-promise-reject-errors -- The REST client rejects with plain records.
    settle = { accept: (answer) => resolve(answer as never), refuse: () => reject(REFUSAL) };
  });
}

function sendOlder(): Suspend {
  requests++;
  const asking = new Suspend();
  settle = { accept: (response) => asking.resolve({ response }), refuse: () => asking.reject({}, REFUSAL) };
  return asking;
}

beforeEach(() => {
  [requests, effects] = [0, []];
  const note = (...effect: unknown[]) => void effects.push(effect);
  onTestFinished(notify.fill(note));
  onTestFinished(startDataSide.fill(async () => {}));
  onTestFinished(awaitTokenRenewal.fill(async () => {}));
  vi.spyOn(Notify, 'info').mockImplementation(note);
  vi.spyOn(window, 'open').mockImplementation((...opened) => (note(...opened), window));
  vi.spyOn(OnlineCheck, 'isOnline').mockReturnValue(true);
  vi.spyOn(Acl, 'hasAccessByEntity').mockReturnValue(true);
  const api = { createReport: send, removeReports: send, getTokenToReports: send };
  const reports = new ReportController({ api, repository: { toEntity: (report: object) => report } } as never);
  const form = { data: {}, toDTO: () => ({}), canSave: () => {}, onSave: () => ({ data: {} }) };
  const others = { generateReport: send, createEntity: async () => form };
  vi.spyOn(DomainContextProvider, 'controllerByType').mockImplementation(
    (type) => (type === 'report' ? reports : others) as never,
  );
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue({ getById: async () => ({ scheme: {} }) } as never);
  CurrentUser.setUser({ id: 'ann', accessToken: 'a' });
});

afterEach(() => {
  CurrentUser.dropUser();
  vi.restoreAllMocks();
});

async function makeTaskListDocument(): Promise<void> {
  const content = dom.parse('<div><button class="btn-report-download"></button></div>');
  const source = { getTasks: () => [TASK], getProjectId: () => 'tower', getFilters: () => ({}) };
  new TaskListDocument(source).prepareContent(content);
  content.find('button').trigger('kvclick');
  vi.mocked(openReportCreator).mock.lastCall![0].onApply(REPORT);
}

async function fillTemplate(): Promise<void> {
  const presenter = new CreateReportDialogPresenter();
  await presenter.setCurrentTemplate({ id: 'x', formId: 'f' } as StrapiReportTemplate);
  await presenter.onSubmitForm({}, () => {});
}

const openFeed = (controller: object) => new PostsPresenter('f', { createPost: send, ...controller } as never);

async function sendTwoPosts(): Promise<void> {
  const feed = openFeed({ getPostById: async () => ({}) });
  const endings = ['First', 'Second'].map((text) => {
    feed.addComment(text);
    return feed.sendComment();
  });
  await Promise.all(endings);
}

async function postFile(): Promise<void> {
  let end: OnUploadEnd;
  const createDocument = async (_: File, _post: object, onEnd: OnUploadEnd) => ((end = onEnd), 'd');
  await openFeed({ createDocument, getPostById: send }).onAddFiles([new File([], 'a')]);
  end!({ id: 'd' });
}

const ACTIONS: [name: string, begin: () => Promise<unknown>, answer: unknown][] = [
  ['a document of a list of tasks', makeTaskListDocument, { url: 'act.xlsx' }],
  ['a document of one task', () => TaskDocument.generateDocument(TASK, REPORT), {}],
  ['a document of a template', fillTemplate, undefined],
  ['posts of a feed', sendTwoPosts, 'p1'],
  ['the post of a file', postFile, 'p1'],
  ['a download of documents', () => new ReportListPresenter().downloadReport({ id: 'r1' }), 'token'],
  ['a download of files', () => DownloadService.start(sendOlder, 'attachments.archiveLink'), '{"token":"b"}'],
  [
    'a removal of many documents',
    () => DomainContextProvider.controllerByType('report').removeReports(MANY),
    MANY.slice(0, 200),
  ],
];

test.each(ACTIONS.flatMap((action) => [[true, ...action] as const, [false, ...action] as const]))(
  'the next user gets nothing of what the former one began (accepted: %s): %s',
  async (isAccepted, _, begin, answer) => {
    const ending = begin();
    await expect.poll(() => requests).toBe(1);
    CurrentUser.dropUser();
    Broadcast.trig(CalverinEvents.onLogout);
    CurrentUser.setUser({ id: 'bob', accessToken: 'b' });
    if (isAccepted) settle.accept(answer);
    else settle.refuse();
    await ending;
    await new Promise((resolve) => setTimeout(resolve));
    expect([requests, effects]).toEqual([1, []]);
  },
);
