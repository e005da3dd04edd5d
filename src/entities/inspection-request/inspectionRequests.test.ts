import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { ClientException } from '~/kernel/base/ClientException';
import { Broadcast } from '~/kernel/base/Broadcast';
import { AppConfig } from '~/kernel/config/AppConfig';
import { startDataSide } from '~/kernel/ports/startDataSide';
import { CurrentUser } from '~/server/session/CurrentUser';
import { DomainContextProvider } from '~/data/core/DomainContextProvider';
import type { PlainItem } from '~/data/core/entity/PlainItem';
import { StandardContext } from '~/data/core/StandardContext';
import { applyPatch } from '~/data/queue/applyPatch';
import { ArchiveServiceClass } from '~/data/rest/ArchiveServiceClass';
import { RecordingRestService } from '~/data/rest/RecordingRestService.testing';
import { HookEvents } from '~/vocabulary/events/entities/HookEvents';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { WebsocketEvents } from '~/vocabulary/events/WebsocketEvents';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { HOOK_TYPE } from '~/vocabulary/HOOK_TYPE';
import { CalendarEventContextClass } from '../calendar-event/CalendarEventContextClass';
import { FormInstanceContextClass } from '../form-instance/FormInstanceContextClass';
import { FormHooks } from '../hook/FormHooks';
import { HookContextClass } from '../hook/HookContextClass';
import { InspectionRequestTypeContextClass } from '../inspection-request-type/InspectionRequestTypeContextClass';
import { InspectionRequestAggregateRepository } from './InspectionRequestAggregateRepository';
import { InspectionRequestContextClass } from './InspectionRequestContextClass';

const USER = { id: 'ann', email: 'ann@site.example', accessToken: 'x.e30.y' };
const [FORMS, EVENTS, REQUESTS] = ['/form-instances', '/calendar-events', '/inspection-schedule-requests'] as const;
const REFUSAL = { status: 500, message: 'Server error' };

let stored: Record<string, Map<string, PlainItem>>;
let hooks: Partial<Record<HOOK_TYPE, string>>;
/** Those of a form that the organisation has replaced, or that belongs to a further type. */
let otherHooks: typeof hooks;
let types: object[];
/** The next request that begins with this text fails. */
let refused: string | undefined;
let failure: object;

/** Keeps what is written, and like a real server ignores a second creation. */
function answer(request: string, body: unknown): unknown {
  if (refused && request.startsWith(refused)) {
    refused = undefined;
    throw failure;
  }
  const [method, address = ''] = request.split(' ');
  if (address.startsWith('/hooks')) {
    const all = Object.entries({ f: hooks, other: otherHooks }).flatMap(([form, texts]) =>
      Object.entries(texts).map(([hookType, text]) => ({ id: form + hookType, hookType, function: text, form })),
    );
    const wanted = /form\.eq=(\w+)/.exec(address)?.[1];
    return all.filter(({ form }) => !wanted || form === wanted);
  }
  if (address.startsWith('/inspection-schedule-request-types')) return types;
  const items = stored[/^\/[\w-]+/.exec(address)![0]]!;
  if (method === 'POST') {
    const item = body as PlainItem;
    if (!items.has(item.id)) items.set(item.id, item);
    return items.get(item.id);
  }
  if (method === 'PATCH') {
    const { ids, patch } = body as { ids: string[]; patch: Parameters<typeof applyPatch>[1] };
    return ids.map((id) => items.set(id, applyPatch(items.get(id)!, patch)).get(id));
  }
  if (method === 'DELETE') return (body as string[]).map((id) => items.delete(id));
  const ids = /ids?(?:\.in)?=([\w,]+)/.exec(address)?.[1]?.split(',');
  return [...items.values()].filter(({ id }) => ids?.includes(id) ?? true);
}

const rest = new RecordingRestService(answer);
const ground = { restService: rest, archive: new ArchiveServiceClass(rest), missesEvents: true };
AppConfig.server = { ...AppConfig.server, additionalServiceUrl: 'https://platform' };
AppConfig.features = { ...AppConfig.features, schedule: true };
startDataSide.fill(async () => {});
const requests = new StandardContext(InspectionRequestContextClass, ground);
DomainContextProvider.addContext(requests)
  .addContext(new StandardContext(HookContextClass, ground))
  .addContext(new StandardContext(FormInstanceContextClass, ground))
  .addContext(new StandardContext(CalendarEventContextClass, ground))
  .addContext(new StandardContext(InspectionRequestTypeContextClass, ground));
FormHooks.install();
const repository = new InspectionRequestAggregateRepository();

const read = (place: string) => [...stored[place]!.values()];
const writes = () => rest.requests.filter((request) => !request.startsWith('GET'));
const open = () => repository.getById('r');

beforeEach(() => {
  const common = { owner: 'ann', createdDate: 1, relationsData: {} };
  const request = {
    ...common,
    id: 'r',
    status: 'new',
    title: 'Rebar',
    startTime: 100,
    endTime: 200,
    reviewers: ['ben'],
  };
  const toMap = (item: PlainItem) => new Map([[item.id, item]]);
  stored = {
    [REQUESTS]: toMap({ ...request, numberplate: '7', calendarEventId: 'e', formInstanceId: 'i' }),
    [FORMS]: toMap({ ...common, id: 'i', formId: 'f', data: { floor: 3 } }),
    [EVENTS]: toMap({ ...common, id: 'e', startTime: 100, endTime: 200, comment: 'Rebar\n' }),
  };
  hooks = otherHooks = {};
  types = [{ id: 't', formId: 'f' }];
  refused = undefined;
  failure = REFUSAL;
  rest.requests.length = rest.bodies.length = 0;
  CurrentUser.setUser({ ...USER });
  Broadcast.trig(CalverinEvents.onLogin, {});
});
afterEach(() => {
  Broadcast.trig(CalverinEvents.onLogout);
  CurrentUser.dropUser();
  vi.restoreAllMocks();
});

const both = { title: 'Welds & bolts', status: ['a', 'b'] };
const during = { inspectionDate: { startTime: 5, endTime: 9 } };

test.each<[string, Parameters<typeof repository.getInspectionRequestAggregateList>[0], string, string]>([
  ['two filters', both, 'title.contains=Welds %26 bolts&status.in=a,b', 'title contains, and, status in'],
  ['a period', during, 'startTime.gte=5&endTime.lte=9', 'startTime gte, and, endTime lte'],
  ['an open period', { createdDate: { startTime: 5 } }, 'createdDate.gte=5', 'createdDate gte'],
  [
    'one assignee',
    { assignedTo: ['a'] },
    'assignedTo.in=a',
    'beginGroup, assignedTo contains, or, reviewers contains, endGroup',
  ],
  [
    'several assignees',
    { owner: ['o'], assignedTo: ['a', 'b'] },
    'owner.in=o&assignedTo.in=a,b',
    `owner in, and, beginGroup, ${['a', 'b'].map(() => 'assignedTo contains, or, reviewers contains').join(', or, ')}, endGroup`,
  ],
])('a search by %s, in a browser and on a phone', async (_, filters, address, query) => {
  await requests.query().getWhereInspectionRequestList(filters);
  const seen: string[] = [];
  const ofPhone = new StandardContext(InspectionRequestContextClass, {
    ...ground,
    makeOfflineReader: (_description, online) =>
      Object.assign(Object.create(online) as typeof online, {
        search: async (specification: object) => {
          const { specifications = [specification] } = specification as { specifications?: object[] };
          const parts = specifications as { fieldName: string; operator: { type: string } }[];
          seen.push(parts.map(({ fieldName, operator }) => `${fieldName} ${operator.type}`.trim()).join(', '));
          return [];
        },
      }),
  });
  vi.stubGlobal('phoneBridge', {});
  onTestFinished(() => void vi.unstubAllGlobals());
  // Until the phone has its copy, it asks the server as a browser does.
  await ofPhone.query().getWhereInspectionRequestList(filters);
  ofPhone.toOfflineMode();
  await ofPhone.query().getWhereInspectionRequestList(filters);
  const searches = rest.requests.filter((request) => request.startsWith(`GET ${REQUESTS}`));
  expect(searches).toEqual([`GET ${REQUESTS}/search?${address}`, `GET ${REQUESTS}/search?${address}`]);
  expect(seen).toEqual([query]);
});

test.each([
  ['no write', undefined],
  ['the form', `POST ${FORMS}`],
  ['the event', `POST ${EVENTS}`],
  ['the request', `POST ${REQUESTS}`],
])('a creation of which the server first refuses %s leaves one of each, as it was saved last', async (_, failing) => {
  const aggregate = await repository.createEntity({ formId: 'f', owner: 'ann', typeId: 't', reviewers: [] });
  const save = async (title: string, startTime: number) => {
    Object.assign(aggregate, { title, startTime, endTime: 900, data: { title } });
    return repository.create(aggregate.clone());
  };
  if (failing) {
    refused = failing;
    await expect(save('First try', 400)).rejects.toBe(REFUSAL);
  }
  const created = await save('Slab', 500);
  expect(created.data).toEqual({ title: 'Slab' });

  const [form, event, request] = [FORMS, EVENTS, REQUESTS].map((place) => read(place).slice(1));
  expect([form, event, request]).toEqual([
    [expect.objectContaining({ formId: 'f', data: { title: 'Slab' } })],
    [expect.objectContaining({ startTime: 500, endTime: 900, comment: 'Slab\n' })],
    [expect.objectContaining({ title: 'Slab', startTime: 500, typeId: 't' })],
  ]);
  const [{ id: eventId }, { id, relationsData, ...links }] = [event![0]!, request![0]!];
  expect(links).toMatchObject({ calendarEventId: eventId, formInstanceId: form![0]!.id });
  expect(relationsData).toEqual({ [`ann_${id}`]: { OWNER: true }, [`${id}_${eventId}`]: { RELATED_TO: true } });
});

test('an update writes what has changed, and moves the event first', async () => {
  const former = await open();
  await repository.update(former, former.clone());
  expect(writes()).toEqual([]);

  const answered = former.clone();
  answered.data = { floor: 4 };
  const saved = await repository.update(former, answered);
  expect(writes()).toEqual([`PATCH ${REQUESTS}`, `PATCH ${FORMS}`]);

  const moved = saved.clone();
  moved.startTime = 150;
  for (failure of [REFUSAL, new ClientException('The storage of the phone is full')]) {
    refused = `PATCH ${EVENTS}`;
    await expect(repository.update(saved, moved)).rejects.toBe(failure);
  }
  expect(read(REQUESTS)[0]).toMatchObject({ startTime: 100, numberplate: '7' });
  await repository.update(saved, moved);
  expect([read(REQUESTS)[0], read(EVENTS)[0]]).toMatchObject([{ startTime: 150 }, { startTime: 150, endTime: 200 }]);
  expect(read(FORMS)[0]).toMatchObject({ data: { floor: 4 } });
});

test('a prepared table is stored whole with its first answer, also when a new status was saved before', async () => {
  const rows = [{ of: 'Wall' }, { of: 'Roof' }];
  const filled = rows.with(1, { of: 'Flat roof' });
  const former = await open();
  // The form enters the rows by itself, which is no change.
  former.data = { floor: 3, rows };
  const accepted = former.clone();
  accepted.status = 'accepted';
  const saved = await repository.update(former, accepted);
  const answered = saved.clone();
  answered.data = { floor: 3, rows: filled };
  await repository.update(saved, answered);
  expect(read(FORMS)[0]).toMatchObject({ data: { rows: filled } });
});

test('the event comes and goes with the time, once, whatever the server refuses', async () => {
  const former = await open();
  const without = former.clone();
  Object.assign(without, { startTime: undefined, endTime: undefined });
  const untimed = await repository.update(former, without);
  expect(read(EVENTS)).toEqual([]);
  expect(read(REQUESTS)[0]).toMatchObject({ startTime: null, calendarEventId: null });

  const timed = untimed.clone();
  timed.startTime = 300;
  const half = await repository.update(untimed, timed.clone());
  expect(read(EVENTS)).toEqual([]);
  Object.assign(timed, { endTime: 400, data: { floor: 4 } });
  failure = { status: 429 };
  for (refused of [`PATCH ${REQUESTS}`, `PATCH ${FORMS}`, `PATCH ${REQUESTS}`]) {
    await expect(repository.update(half, timed)).rejects.toBe(failure);
  }
  expect(read(EVENTS)).toMatchObject([{ id: read(REQUESTS)[0]!.calendarEventId }]);
  await repository.update(half, timed);
  expect(read(EVENTS)).toMatchObject([{ id: read(REQUESTS)[0]!.calendarEventId, startTime: 300, endTime: 400 }]);
});

test('who sets the time of a request that a colleague has booked meanwhile moves that event', async () => {
  const untimed = { ...read(REQUESTS)[0]!, startTime: null, endTime: null, calendarEventId: null };
  stored[REQUESTS]!.set('r', untimed);
  stored[EVENTS]!.clear();
  const former = await open();
  const timed = former.clone();
  Object.assign(timed, { startTime: 300, endTime: 400 });
  stored[EVENTS]!.set('earlier', { id: 'earlier', startTime: 500, endTime: 600 });
  stored[REQUESTS]!.set('r', { ...untimed, startTime: 500, endTime: 600, calendarEventId: 'earlier' });
  await repository.update(former, timed);
  expect(read(EVENTS)).toEqual([{ id: 'earlier', startTime: 300, endTime: 400 }]);
  expect(read(REQUESTS)[0]).toMatchObject({ startTime: 300, calendarEventId: 'earlier' });
});

test('a request that a colleague has removed meanwhile books nobody', async () => {
  stored[REQUESTS]!.set('r', { ...read(REQUESTS)[0]!, startTime: null, endTime: null, calendarEventId: null });
  stored[EVENTS]!.clear();
  const former = await open();
  const timed = former.clone();
  Object.assign(timed, { startTime: 300, endTime: 400 });
  stored[REQUESTS]!.clear();
  await expect(repository.update(former, timed)).rejects.toMatchObject({ message: '' });
  expect(read(EVENTS)).toEqual([]);
});

test('a reviewer whom a colleague has added since the request was opened stays', async () => {
  const former = await open();
  stored[REQUESTS]!.set('r', { ...read(REQUESTS)[0]!, reviewers: ['ben', 'eve'] });
  for (const reviewers of [
    ['ben', 'dan'],
    ['dan', 'fay'],
  ]) {
    const changed = former.clone();
    changed.reviewers = reviewers;
    await repository.update(former, changed);
  }
  expect(read(REQUESTS)[0]!.reviewers).toEqual(['eve', 'dan', 'fay']);
});

test('either half is read again alone, and the former request stays as it is', async () => {
  const former = await open();
  stored[REQUESTS]!.set('r', { ...read(REQUESTS)[0]!, title: 'Welds' });
  stored[FORMS]!.set('i', { ...read(FORMS)[0]!, data: { floor: 4 } });
  const updated = await repository.updateInAggregate(former, ObjectType.FORM_INSTANCE);
  expect([updated, former]).toMatchObject([
    { title: 'Rebar', data: { floor: 4 } },
    { title: 'Rebar', data: { floor: 3 } },
  ]);
  expect(await repository.updateInAggregate(updated, ObjectType.INSPECTION_REQUEST)).toMatchObject({
    title: 'Welds',
    data: { floor: 4 },
  });
  stored[REQUESTS]!.clear();
  await expect(repository.updateInAggregate(former, ObjectType.INSPECTION_REQUEST)).rejects.toThrow('not found');
});

test('after a lost connection, nothing that colleagues have changed meanwhile is taken from memory', async () => {
  const nameBy = (place: string) => ({
    onChange: `({ item }) => ({ ...item, inspectionRequest: { ...item.inspectionRequest, title: '${place} ' + item.formInstance.data.floor } })`,
  });
  hooks = nameBy('Floor');
  Broadcast.trig(HookEvents.onUpdated, { id: 'onChange' });
  expect(await open()).toMatchObject({ status: 'new', title: 'Floor 3' });
  Broadcast.trig(OnlineCheckEvents.offline, false);
  hooks = nameBy('Level');
  stored[REQUESTS]!.set('r', { ...read(REQUESTS)[0]!, status: 'done', title: 'Level 9' });
  stored[FORMS]!.set('i', { ...read(FORMS)[0]!, data: { floor: 9 } });
  Broadcast.trig(WebsocketEvents.onSocketOpen, { target: { url: 'wss://platform' } }, { id: 'ann', type: 'user' });

  const [shown] = await repository.getInspectionRequestAggregateList({});
  const reopened = shown!.clone();
  reopened.status = 'new';
  await repository.update(shown!, reopened);
  expect(read(REQUESTS)[0]).toMatchObject({ status: 'new', title: 'Level 9' });
});

test('a refused removal leaves the form and the event, and a hook protects a request from removal', async () => {
  refused = `DELETE ${REQUESTS}`;
  await expect(repository.remove(['r'])).rejects.toBe(REFUSAL);
  expect([REQUESTS, FORMS, EVENTS].map((place) => read(place).length)).toEqual([1, 1, 1]);

  hooks = { canDelete: '({ item, user }) => item.inspectionRequest.owner !== user.id' };
  Broadcast.trig(CalverinEvents.onLogin, {});
  expect(await repository.remove(['r'])).toBe(false);
  expect(read(REQUESTS)).toHaveLength(1);
  hooks = {};
  Broadcast.trig(CalverinEvents.onLogin, {});
  expect(await repository.remove(['r'])).toBe(true);
  expect([REQUESTS, FORMS, EVENTS].map((place) => read(place).length)).toEqual([0, 0, 0]);
});

test('the hooks of the form rule both halves, and none takes a request off the list', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  hooks = {
    onChange: `({ item }) => ({ ...item, inspectionRequest: { ...item.inspectionRequest, title: 'Floor ' + item.formInstance.data.floor } })`,
    canChange: `({ changes }) => ({ value: !('formInstance.owner' in changes), errorMessage: 'The form stays hers' })`,
    canSave: 'function (',
  };
  const [shown] = await repository.getInspectionRequestAggregateList({});
  const edited = shown!.clone();
  edited.data = { floor: 5 };
  expect([shown!.title, edited.title]).toEqual(['Floor 3', 'Floor 5']);
  expect(() => (edited.owner = 'ben')).toThrow('The form stays hers');
  expect([edited.owner, edited.getFields().data]).toEqual(['ben', { floor: 5 }]);
  await expect(repository.update(shown!, edited)).rejects.toMatchObject({ name: 'SyntaxError' });

  expect(await repository.getInspectionRequestAggregateList({}, undefined, [shown!])).toEqual([shown]);
  expect((await repository.getInspectionRequestAggregateList({}, undefined, [shown!]))[0]).toBe(shown);
  stored[FORMS]!.set('i', { ...read(FORMS)[0]!, data: { floor: 9 } });
  Broadcast.trig(CalverinEvents.onLogout);
  CurrentUser.setUser({ ...USER });
  Broadcast.trig(CalverinEvents.onLogin, {});
  expect((await repository.getInspectionRequestAggregateList({}, undefined, [shown!]))[0]!.title).toBe('Floor 9');
});

test.each([
  ['the organisation has replaced follow the hooks of theirs', [], { work: 'Rebar' }],
  ['belongs to a further type follow those of the first', [{ id: 'u', formId: 'other' }], { subject: 'Rebar' }],
])('requests whose form %s', async (_, further, data) => {
  const nameBy = (field: string) => ({
    onChange: `({ item }) => ({ ...item, inspectionRequest: { ...item.inspectionRequest, title: item.formInstance.data.${field} || '' } })`,
  });
  hooks = nameBy('subject');
  otherHooks = nameBy('work');
  types.push(...further);
  Broadcast.trig(CalverinEvents.onLogin, {});
  stored[FORMS]!.set('i', { ...read(FORMS)[0]!, formId: 'other', data });
  const former = await open();
  const changed = former.clone();
  changed.status = 'done';
  await repository.update(former, changed);
  expect(read(REQUESTS)[0]).toMatchObject({ status: 'done', title: 'Rebar' });
});

test('without the feature or its server there are no requests', () => {
  const { features } = AppConfig;
  onTestFinished(() => void (AppConfig.features = features));
  AppConfig.features = { ...features, schedule: false };
  expect(() => DomainContextProvider.byType('inspectionRequest')).toThrow("'inspectionRequest' not found");
});
