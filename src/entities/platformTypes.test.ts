import { beforeEach, expect, onTestFinished, test } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { AppConfig } from '~/kernel/config/AppConfig';
import { isRestoreMode } from '~/kernel/ports/isRestoreMode';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import type { ReadOptions } from '~/data/core/ReadOptions';
import { PaginationUtils } from '~/data/core/specification/PaginationUtils';
import { Sort } from '~/data/core/specification/Sort';
import { type ContextGround, StandardContext } from '~/data/core/StandardContext';
import { DatabaseReadStrategy } from '~/data/local-db/DatabaseReadStrategy';
import { ArchiveServiceClass } from '~/data/rest/ArchiveServiceClass';
import { RecordingRestService } from '~/data/rest/RecordingRestService.testing';
import { TagEvents } from '~/vocabulary/events/entities/TagEvents';
import { CalendarEventContextClass } from './calendar-event/CalendarEventContextClass';
import { FormContextClass } from './form/FormContextClass';
import { HookContextClass } from './hook/HookContextClass';
import { StrapiReportTemplateContextClass } from './strapi-report-template/StrapiReportTemplateContextClass';
import { TagContextClass } from './tag/TagContextClass';

let rest: RecordingRestService;
let ground: ContextGround;

beforeEach(() => {
  rest = new RecordingRestService(() => []);
  ground = { restService: rest, archive: new ArchiveServiceClass(rest), bus: new EventBus('platform-types') };
});

const forms = () => new StandardContext(FormContextClass, ground);
const hooks = () => new StandardContext(HookContextClass, ground).query();
const tags = () => new StandardContext(TagContextClass, ground);
const templates = () => new StandardContext(StrapiReportTemplateContextClass, ground).query();
const firstPage = { sort: Sort.dsc('title'), pagination: PaginationUtils.create(20, 0) };

test.each<[string, () => Promise<unknown>, string]>([
  ['forms by tag', () => forms().query().getWhereForms({ tags: 'a' }), '/forms/search?tags.contains=a'],
  ['no filter', () => hooks().getWhereHooks({}), '/hooks/search'],
  [
    'two filters',
    () => hooks().getWhereHooks({ form: 'f', hookType: 'canCreate' }),
    '/hooks/search?form.eq=f&hookType.eq=canCreate',
  ],
  [
    'a sorted page',
    () => tags().query().getWhereTags({ title: 'A & b' }, firstPage),
    '/tags/search?title.eq=A %26 b&limit=20&offset=0&field=title&order=DESCENDING',
  ],
  [
    'the documents of a view',
    () => templates().getReportTemplates({ location: 'view/v1' }, { sort: Sort.asc('templateName') }),
    '/report-templates/search?location=view/v1&field=templateName&order=ASCENDING',
  ],
  [
    'the documents of a tag, and of no place',
    () => templates().getReportTemplates({ tags: 'a', location: '' }),
    '/report-templates/search?tags.contains=a',
  ],
])('a search for %s', async (_, search, request) => {
  await search();
  expect(rest.requests).toEqual([`GET ${request}`]);
});

test('the archive is searched too while it is shown', async () => {
  onTestFinished(isRestoreMode.fill(() => true));
  await tags().query().getWhereTags({});
  expect(rest.requests).toEqual(['GET /tags/search?includeArchived=true']);
});

test.each<[string, 'answers' | 'fails', ReadOptions | undefined, boolean, string[]]>([
  ['asks the server', 'answers', undefined, false, ['just booked']],
  ['reads the copy when the server fails', 'fails', undefined, false, ['copied']],
  ['shows the own booking that the server lacks', 'answers', undefined, true, ['copied']],
  ['reads a page from the copy', 'answers', firstPage, false, ['copied']],
])('on a phone, a search for booked times %s', async (_, server, options, hasUnsent, expected) => {
  rest = new RecordingRestService(() => {
    if (server === 'fails') throw { status: 500 };
    return [{ id: 'a', comment: 'just booked' }];
  });
  const database = { read: async () => [{ id: 'b', comment: 'copied' }] };
  const unsent = { has: async () => hasUnsent, layOver: async (_type: string, items: readonly never[]) => [...items] };
  const context = new StandardContext(CalendarEventContextClass, {
    ...ground,
    restService: rest,
    makeOfflineReader: (description, online) => new DatabaseReadStrategy(description, online, database, unsent),
  });
  context.toOfflineMode();
  const found = await context.query().getWhereCalendarEventList({ assignedTo: ['ben'] }, options);
  expect(found.map(({ comment }) => comment)).toEqual(expected);
});

test("a phone's complete copy answers a search without the server", async () => {
  const read: unknown[] = [];
  const database = { read: async (...query: unknown[]) => (read.push(query), [{ id: 'f', title: 'Pour', more: 1 }]) };
  const unsent = { has: async () => false, layOver: async (_: string, items: readonly never[]) => [...items] };
  ground.makeOfflineReader = (description, online) => new DatabaseReadStrategy(description, online, database, unsent);
  const context = forms();
  context.toOfflineMode();
  const [form] = await context.query().getWhereForms({ tags: 'a' }, firstPage);
  expect(EntityMapper.toPlainObject(form!)).toEqual({ id: 'f', type: 'form', title: 'Pour' });
  expect(read).toEqual([['form', expect.objectContaining({ fieldName: 'tags', value: 'a' }), firstPage]]);
  expect(rest.requests).toEqual([]);
});

test('a changed tag is written as a patch, and an unknown one is refused', async () => {
  const bus = ground.bus!;
  rest = new RecordingRestService((request) => (request.includes('ids=a') ? [{ id: 'a', title: 'Old' }] : []));
  const context = new StandardContext(TagContextClass, { ...ground, restService: rest });
  await context.controller().updateTag({ id: 'a', title: 'New' });
  expect(rest.bodies.at(-1)).toEqual({ ids: ['a'], patch: [{ op: 'replace', path: '/title', value: 'New' }] });
  await expect(context.controller().updateTag({ id: 'b', title: 'New' })).rejects.toThrow('Item for update not found');
  bus.trig(TagEvents.onRemove, { a: true });
  await expect(context.query().getById('a')).resolves.toMatchObject({ title: 'Old' });
  expect(rest.requests.filter((request) => request.includes('ids=a'))).toHaveLength(2);
});

test('the types exist while the configuration names a platform server', () => {
  const { server } = AppConfig;
  onTestFinished(() => void (AppConfig.server = server));
  const isThere = (additionalServiceUrl: string) => {
    AppConfig.server = { ...server, additionalServiceUrl };
    return forms().hasPermission();
  };
  expect([isThere(''), isThere('https://forms')]).toEqual([false, true]);
});
