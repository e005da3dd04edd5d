import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { addUpload, type NewUpload } from '~/kernel/ports/addUpload';
import { currentSheetPath } from '~/kernel/ports/currentSheetPath';
import { notify } from '~/kernel/ports/notify';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { SpecificationBuilder } from '~/data/core/specification/SpecificationBuilder';
import { type ContextGround, StandardContext } from '~/data/core/StandardContext';
import { DatabaseReadStrategy } from '~/data/local-db/DatabaseReadStrategy';
import { ArchiveServiceClass } from '~/data/rest/ArchiveServiceClass';
import { RecordingRestService } from '~/data/rest/RecordingRestService.testing';
import { TaskFilterType } from '~/vocabulary/TaskFilterType';
import { UploadType } from '~/vocabulary/UploadType';
import { AnnotationContent } from './annotation/AnnotationContent';
import { AnnotationContextClass } from './annotation/AnnotationContextClass';
import { Attachment } from './attachment/Attachment';
import { AttachmentContextClass } from './attachment/AttachmentContextClass';
import { CategoryContextClass } from './category/CategoryContextClass';
import { JobTypeService } from './job-type/JobTypeService';
import { NormativeContextClass } from './normative/NormativeContextClass';
import { NormativeUtils } from './normative-group/NormativeUtils';
import { Organization } from './organization/Organization';
import { HasCategoriesInTask } from './task/HasCategoriesInTask';
import { Task } from './task/Task';
import { TaskContextClass } from './task/TaskContextClass';

const SHEET = { id: 's', type: 'sheet', ancestry: '/o:ORGANIZATION/p1:PROJECT/p2:PROJECT/pl:PLAN' };
const ON_SHEET = `${SHEET.ancestry}/s:SHEET`;

let answer: (request: string) => unknown;
let rest: RecordingRestService;
let ground: ContextGround;
let notices: string[];
let uploads: NewUpload[];
let restorePorts: (() => void)[];

beforeEach(() => {
  answer = (request) =>
    request.startsWith('GET /sheet') ? [SHEET] : [{ id: 'a', title: 'Crack', ancestry: '/p1:PROJECT' }];
  rest = new RecordingRestService((request) => answer(request));
  ground = { restService: rest, archive: new ArchiveServiceClass(rest), bus: new EventBus('tasks-test') };
  notices = [];
  uploads = [];
  restorePorts = [
    notify.fill((_, key) => void notices.push(key)),
    addUpload.fill((upload) => void uploads.push(upload)),
    currentSheetPath.fill(() => ON_SHEET),
  ];
});

afterEach(() => {
  for (const restore of restorePorts) restore();
  vi.restoreAllMocks();
});

const tasks = () => new StandardContext(TaskContextClass, ground);
const files = () => new StandardContext(AttachmentContextClass, ground).controller();
const annotations = () => new StandardContext(AnnotationContextClass, ground).controller();
const opened = new SpecificationBuilder().field('state').equals('opened').asSpecification();
const { AUTHOR_ORGANIZATION } = TaskFilterType;

test.each<[string, () => Promise<unknown>, string, unknown?]>([
  [
    'a pin on a sheet takes the task there',
    () =>
      tasks()
        .controller()
        .addTaskToSheet({ id: 'a' }, [{ x: 1, y: 2 }], SHEET),
    'PATCH /task',
    {
      ids: ['a'],
      patch: [
        { op: 'replace', path: '/ancestry', value: ON_SHEET },
        { op: 'add', path: '/points', value: [{ x: 1, y: 2 }] },
        { op: 'add', path: '/projectsPath', value: '/p1:PROJECT/p2:PROJECT' },
      ],
    },
  ],
  [
    'what the server does not have is added to it, and not replaced there',
    () => tasks().controller().updateTask('a', { important: true }),
    'PATCH /task',
    { ids: ['a'], patch: [{ op: 'add', path: '/important', value: true }] },
  ],
  [
    'a search below a path',
    () =>
      tasks()
        .query()
        .findWhereWithParentPath('/p1:PROJECT', opened, { pagination: { limit: 50 } }),
    'GET /task/find?parentPath=/p1:PROJECT&state=opened&limit=50',
  ],
  [
    'the values of a filter',
    () => tasks().query().getItemsForFilter(AUTHOR_ORGANIZATION, opened),
    'GET /task/filter/authorOrganization?state=opened',
  ],
  [
    'normatives, by any parameters',
    () => new StandardContext(NormativeContextClass, ground).query().find({ maskedTitle: 'wall', limit: 20 }),
    'GET /normative/find?maskedTitle=wall&limit=20',
  ],
  [
    'job types',
    () => new JobTypeService(rest).get(['c1', 'c2'], '', undefined, 0),
    'GET /1c/jobtype?contracts=c1,c2&offset=0',
  ],
  [
    'job types by a text',
    () => new JobTypeService(rest).get(['c1'], 'wall', 20),
    'GET /1c/jobtype/search?contracts=c1&limit=20&text=wall',
  ],
])('%s', async (_, act, request, body) => {
  await act();
  expect([rest.requests.at(-1), rest.bodies.at(-1)]).toEqual([request, body]);
});

test.each([
  ['by a field of the copy', 'state', ['Crack']],
  ['by a field that only the server has', 'assignUser', 'failed'],
])('on a phone, a failed search %s', async (_, field, expected) => {
  answer = () => {
    throw { status: 500 };
  };
  const unsent = { has: async () => false, layOver: async (_type: string, items: readonly never[]) => [...items] };
  const database = { read: async () => [{ id: 'a', title: 'Crack' }] };
  ground.makeOfflineReader = (description, online) => new DatabaseReadStrategy(description, online, database, unsent);
  const context = tasks();
  context.toOfflineMode();
  const conditions = new SpecificationBuilder().field(field).equals('x').asSpecification();
  const search = context.query().findWhereWithParentPath('/p1:PROJECT', conditions);
  const titles = search.then(
    (found) => found.map(({ title }) => title),
    () => 'failed',
  );
  expect(await titles).toEqual(expected);
});

test('on a phone, an issue that it lacks is asked for though the last check of the connection has failed', async () => {
  vi.spyOn(OnlineCheck, 'isSilent').mockReturnValue(true);
  const unsent = { has: async () => false, layOver: async (_type: string, items: readonly never[]) => [...items] };
  const database = { read: async () => [] };
  ground.makeOfflineReader = (description, online) => new DatabaseReadStrategy(description, online, database, unsent);
  const context = tasks();
  context.toOfflineMode();
  expect((await context.query().getById('a'))?.title).toBe('Crack');
});

test('the values of a filter are entities where the app knows their type', async () => {
  const [organization] = await tasks().query().getItemsForFilter(AUTHOR_ORGANIZATION, opened);
  const [other] = await tasks().query().getItemsForFilter('floor', opened);
  expect([organization instanceof Organization, other instanceof Organization]).toEqual([true, false]);
});

test.each<[string, object, object]>([
  ['on a sheet', { ancestry: ON_SHEET }, { projectId: 'p2', planId: 'pl', sheetId: 's', parentId: 's' }],
  ['at the top, without a number', { ancestry: '/', code: '' }, { projectId: '', planId: undefined, code: '***' }],
  ['whose project is told apart from its place', { ancestry: ON_SHEET, projectId: 'x' }, { projectId: 'p2' }],
])('a task %s', (_, plain, expected) => {
  expect(EntityMapper.toDomainEntity(Task, plain)).toMatchObject(expected);
});

const refusal = Object.assign(new Error('No'), { status: 403 });

test('a refused archive, restore or drawing tells why and goes no further', async () => {
  answer = () => {
    throw refusal;
  };
  const controller = tasks().controller();
  expect(await controller.archiveTasks([])).toBe(false);
  expect(await controller.archiveTasks(['a'])).toBe(false);
  expect(await controller.restoreTasks([{ id: 'a' }])).toBe(false);
  await annotations().addAnnotation(new AnnotationContent(), 's');
  await expect(controller.updateTask('a', { title: 'New' })).rejects.toBe(refusal);
  const errors = [
    'project.remarks.error.archiveError',
    'project.remarks.error.restoreError',
    'editor.error.createError',
  ];
  expect(notices).toEqual(errors);
});

test('a task that is created again after a lost answer gets what the user has changed meanwhile', async () => {
  const task = { id: 'a', title: 'Crack', ancestry: '/p1:PROJECT' };
  const controller = tasks().controller();
  answer = () => {
    throw new Error('no answer');
  };
  await expect(controller.createTask(task)).rejects.toThrow('no answer');
  // The server has the task, and ignores another one with its id.
  answer = () => [task];
  await controller.createTask({ ...task, title: 'Deep crack' });
  const patch = [{ op: 'replace', path: '/title', value: 'Deep crack' }];
  expect([rest.requests.at(-1), rest.bodies.at(-1)]).toEqual(['PATCH /task', { ids: ['a'], patch }]);
});

test('a drawing lands on the open sheet under the id of its figure', async () => {
  const figure = Object.assign(new AnnotationContent(), { id: 'f', points: [{ x: 1, y: 1 }] });
  await annotations().addAnnotation(figure, 's');
  expect(rest.bodies.at(-1)).toMatchObject({
    id: 'f',
    ancestry: ON_SHEET,
    parentId: 's',
    parentType: 'sheet',
    sheetId: 's',
    content: figure,
  });
});

test.each<[string, boolean, Parameters<ReturnType<typeof files>['canUploadByFileSize']>[0]]>([
  ['a file at the limit', false, { size: 50 * 1024 * 1024 }],
  ['a larger file', true, { size: 50 * 1024 * 1024 + 1 }],
  ['an address', false, 'file:///photo.jpeg'],
])('too large: %s, %s', (_, isTooLarge, file) => {
  expect(files().canUploadByFileSize(file)).toBe(isTooLarge);
});

test('a photo is named after the local time', () => {
  vi.spyOn(Date, 'now').mockReturnValue(new Date(2024, 2, 5, 9, 7).getTime());
  expect(files().createUploadObjectFromCanvas('data:').originalName).toBe('photo-05.03.24-9.07.jpeg');
});

test('a new file waits for its upload with the id and place that it will have; a replaced one keeps its id', () => {
  const task = { id: 'a', type: 'task', ancestry: '/p1:PROJECT' } as const;
  const file = new File(['x'], 'wall.png');
  files().createNewAttachments(task, [files().createUploadObjectFromFile(file)]);
  files().createNewAttachment(null, files().createUploadObjectFromURI('file:///photo.jpeg'));
  const attachment = EntityMapper.toDomainEntity(Attachment, { id: 'f', fileName: 'wall.png', urlToFile: 'files/f' });
  files().replaceAttachment(task, attachment, 'data:', UploadType.TYPE_BASE64);

  const [added, replaced] = uploads;
  const data = {
    ancestry: '/p1:PROJECT/a:TASK',
    parentId: 'a',
    object: file,
    originalName: 'wall.png',
    type: 'fileSelect',
  };
  expect(added).toMatchObject({ processor: 'task-file-attach', entryId: 'a', attachId: added!.data.id, data });
  const replacement = { id: 'f', attachId: 'f', type: 'base64', object: 'data:', originalName: 'wall.png' };
  expect(replaced).toMatchObject({ entryId: 'a', data: replacement });
  expect(replaced!.attachId).toBeUndefined();
  expect([uploads.length, attachment.status]).toEqual([2, 'RELOAD']);
  expect(EntityMapper.cloneEntity(attachment).urlToFile).toBe(attachment.urlToFile);
});

test.each([
  ['an archived category alone', false, { archivedDate: 1 }, [false, true]],
  ['a category', false, {}, [true, true]],
  ['categories that cannot be read', true, {}, [false, false]],
])('whether a task has categories: %s', async (_, isRefused, category, expected) => {
  answer = (request) => {
    if (isRefused) throw refusal;
    return 'archivedDate' in category && !request.includes('includeArchived=true') ? [] : [{ id: 'c', ...category }];
  };
  const context: unknown = new StandardContext(CategoryContextClass, ground);
  vi.spyOn(DomainContextProvider, 'byType').mockImplementation((() => context) as typeof DomainContextProvider.byType);
  const task = { id: 'a', categoryIds: ['c'] };
  expect([await HasCategoriesInTask(task), await HasCategoriesInTask(task, true)]).toEqual(expected);
});

test.each([
  [undefined, '/'],
  [{ id: 'd', ancestry: '/' }, '/d:NORMATIVE_GROUP'],
  [{ id: 'e', ancestry: '/d:NORMATIVE_GROUP' }, '/d:NORMATIVE_GROUP/e:NORMATIVE_GROUP'],
])('the children of the group %j lie below %s', (group, path) => {
  expect(NormativeUtils.createNormativeAncestry(group)).toBe(path);
});
