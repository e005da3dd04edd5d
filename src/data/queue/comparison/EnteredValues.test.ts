import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { EventBus } from '~/kernel/base/EventBus';
import { notify } from '~/kernel/ports/notify';
import { translateText } from '~/kernel/ports/translateText';
import { localStore } from '~/kernel/storage/localStore';
import { readAnswer } from '~/server/older/readAnswer';
import { BaseApiService } from '~/server/rest/BaseApiService';
import { CurrentUser } from '~/server/session/CurrentUser';
import { CommandQueueEvents } from '~/vocabulary/events/CommandQueueEvents';
import { ServerClock } from '~/server/session/ServerClock';
import { ObjectType } from '~/vocabulary/ObjectType';
import { DomainContextProvider } from '../../core/DomainContextProvider';
import type { PlainItem } from '../../core/entity/PlainItem';
import { RecordingRestService } from '../../rest/RecordingRestService.testing';
import { applyPatch } from '../applyPatch';
import { BrowserCommands } from '../BrowserCommands';
import type { PatchData } from '../CommandDto';
import { CommandQueue } from '../CommandQueue';
import { CommandQueueWriteStrategy } from '../CommandQueueWriteStrategy';
import { LsQueueRepository } from '../LsQueueRepository';

const KEY = 'entered-values-test';
const MINUTE_MS = 60_000;
const LOST = { code: 1000, message: 'Network Error' };

const notices: string[] = [];
const restore: (() => void)[] = [];

const answerQueries = (getDictionaryValuesByType: () => Promise<object[]> = async () => []) => {
  const queries = { getDictionaryValuesByType, getAll: async () => [{ formId: 'visit' }] };
  vi.spyOn(DomainContextProvider, 'queryByType').mockReturnValue(queries as never);
};

beforeEach(() => {
  vi.useFakeTimers();
  answerQueries();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  restore.push(
    notify.fill((_variant, text) => void notices.push(text)),
    translateText.fill((key, ...values) => [key.split('.').at(-1), ...values].join(' ')),
  );
});

afterEach(() => {
  restore.splice(0).forEach((putBack) => putBack());
  notices.length = 0;
  localStore.remove(KEY);
  vi.restoreAllMocks();
  vi.useRealTimers();
});

type Step = readonly [minute: number, who: 'phone' | 'office', changes: object];

/** The phone is offline during the steps. Returns what the server has when everything is sent. */
async function work(type: string, before: PlainItem, steps: readonly Step[], form?: object, loses = 0) {
  const begin = Date.now();
  let [seen, stored] = [before, before];
  let losses = loses;
  /** Newest first. */
  const events: object[] = [];
  const rest = new RecordingRestService((request, body) => {
    if (request.startsWith('GET /forms')) return [form];
    if (request.startsWith('GET /event')) return events;
    if (!request.startsWith('PATCH')) return [stored];
    stored = { ...applyPatch(stored, (body as PatchData).patch), lastModifiedDate: Date.now() };
    if (losses-- > 0) throw LOST;
    return [stored];
  });
  const store = new LsQueueRepository(new BrowserCommands(localStore, KEY));
  const queue = new CommandQueue(
    store,
    new EventBus(KEY),
    () => true,
    () => true,
  );
  const writes = new CommandQueueWriteStrategy(new BaseApiService(rest, `/${type}`), type, queue, { log() {} });
  for (const [minute, who, changes] of steps) {
    vi.setSystemTime(begin + minute * MINUTE_MS);
    if (who === 'phone') seen = await writes.update(seen, { ...seen, ...changes });
    else {
      stored = { ...stored, ...changes, lastModifiedDate: Date.now() };
      const list = Object.keys(changes).map((field) => ({ field }));
      events.unshift({ createDate: Date.now(), initiator: 'office', changes: list });
    }
  }
  vi.setSystemTime(begin + 600 * MINUTE_MS);
  await queue.start();
  await vi.advanceTimersByTimeAsync(MINUTE_MS);
  expect(await store.count()).toBe(0);
  return stored;
}

const visit = (day: number) => ({
  startTime: new Date(2027, 0, day, 10).getTime(),
  endTime: new Date(2027, 0, day, 11).getTime(),
});

const issue = {
  id: 'i',
  type: 'task',
  title: 'Crack',
  state: 'opened',
  completeDate: null,
  description: 'old',
  assignUsers: ['u0'],
  lastModifiedDate: 0,
};

test.each<{ story: string; before?: PlainItem; steps: Step[]; expected: object; told?: string; loses?: number }>([
  {
    story: 'leaves what the office has entered since, and sends the rest',
    before: { ...issue, state: 'completed' },
    steps: [
      [10, 'phone', { state: 'verified', completeDate: 10 }],
      // From a template, which also says which norm the issue cites.
      [20, 'phone', { description: '<mine>', docNumber: '14' }],
      [30, 'phone', { location: 'hall' }],
      [40, 'office', { state: 'opened', description: 'theirs', docNumber: '31' }],
    ],
    expected: { state: 'opened', completeDate: null, description: 'theirs', docNumber: '31', location: 'hall' },
    told: 'replaced Crack status<br>description: &lt;mine&gt;',
  },
  {
    story: 'replaces what the office has entered before, also after another change of the issue',
    steps: [
      [1, 'office', { description: 'theirs' }],
      [10, 'phone', { state: 'completed' }],
      [20, 'phone', { description: 'mine' }],
    ],
    expected: { state: 'completed', description: 'mine' },
    told: 'replaces Crack description: theirs',
  },
  {
    story: 'replaces it also if the sending breaks off after another change of the issue',
    steps: [
      [1, 'office', { description: 'theirs' }],
      [10, 'phone', { important: true }],
      [20, 'phone', { description: 'mine' }],
    ],
    expected: { important: true, description: 'mine' },
    told: 'replaces Crack description: theirs',
    loses: 1,
  },
  {
    story: 'leaves the people to whom the office has handed the issue since, and the date of its order',
    steps: [
      [10, 'phone', { assignUsers: ['u1'], owner: 'u1', reportDate: 5 }],
      [20, 'office', { assignUsers: ['u2'], owner: 'u2', reportDate: 7 }],
    ],
    expected: { assignUsers: ['u2'], owner: 'u2', reportDate: 7 },
    told: 'replacedChoice Crack reportDate, owner, assignUsers',
  },
  {
    story: 'names a contractor also if the office has taken out the former one since',
    steps: [
      [10, 'phone', { assignUsers: ['u1'] }],
      [20, 'office', { assignUsers: [] }],
    ],
    expected: { assignUsers: ['u1'] },
  },
  {
    story: 'names another contractor than the office, whose contractor may have begun already: it is told',
    steps: [
      [1, 'office', { assignUsers: ['u2'], dueDate: 5 }],
      [30, 'phone', { assignUsers: ['u1'], dueDate: 7 }],
    ],
    expected: { assignUsers: ['u1'], dueDate: 7 },
    told: 'overruled Crack dueDate, assignUsers',
    loses: 1,
  },
  {
    story: 'opens an issue again that a colleague has verified since it was seen: it is told',
    before: { ...issue, state: 'completed' },
    steps: [
      [1, 'office', { state: 'verified' }],
      [30, 'phone', { state: 'opened' }],
    ],
    expected: { state: 'opened' },
    told: 'overruled Crack status',
  },
  {
    story: 'does not take back that a repair has been verified',
    steps: [
      [1, 'office', { state: 'verified', completeDate: 1 }],
      [30, 'phone', { state: 'completed' }],
    ],
    expected: { state: 'verified', completeDate: 1 },
  },
  {
    story: 'does not take that back either if it leaves seconds later, and replaces no text untold',
    steps: [
      [1, 'office', { state: 'verified', description: 'theirs' }],
      [599.8, 'phone', { state: 'completed', description: 'mine' }],
    ],
    expected: { state: 'verified', description: 'mine' },
    told: 'replaces Crack description: theirs',
  },
  {
    story: 'closes an issue also if its contractor, who did not know it, has reported the repair since',
    steps: [
      [10, 'phone', { state: 'verified', completeDate: 10 }],
      [40, 'office', { state: 'completed' }],
    ],
    expected: { state: 'verified', completeDate: 10 },
    loses: 1,
  },
  {
    story: 'does not close an issue that was opened again',
    before: { ...issue, state: 'completed' },
    steps: [
      [1, 'office', { state: 'opened' }],
      [30, 'phone', { state: 'verified', completeDate: 30 }],
    ],
    expected: { state: 'opened', completeDate: null },
    told: 'replacedChoice Crack status',
  },
  {
    story: 'does not undo that a repair was refused, if it had arrived without an answer',
    steps: [
      [10, 'phone', { state: 'completed', location: 'hall' }],
      [11, 'office', { state: 'completed' }],
      [40, 'office', { state: 'opened' }],
    ],
    expected: { state: 'opened', location: 'hall' },
    told: 'replacedChoice Crack status',
  },
  {
    story: 'reports a repair also if another field has been changed since',
    steps: [
      [1, 'office', { state: 'opened' }],
      [10, 'phone', { state: 'completed' }],
      [40, 'office', { important: true }],
    ],
    expected: { state: 'completed', important: true },
  },
  {
    story: 'leaves a status that the user has only passed through, and put back',
    steps: [
      [1, 'office', { state: 'completed' }],
      [10, 'phone', { state: 'completed' }],
      [20, 'phone', { state: 'opened' }],
    ],
    expected: { state: 'completed' },
    told: 'replacedChoice Crack status',
  },
  {
    story: 'is judged by the last time that each value was entered',
    steps: [
      [10, 'phone', { title: 'mine', description: 'first' }],
      [20, 'office', { title: 'theirs', description: 'theirs' }],
      [30, 'phone', { description: 'second' }],
    ],
    expected: { title: 'theirs', description: 'second' },
    told: 'replaced theirs title: mine<br>replaces theirs description: theirs',
  },
  {
    story: 'is no entry of somebody else when its answer was lost',
    steps: [
      [10, 'phone', { state: 'completed' }],
      [20, 'phone', { state: 'verified' }],
    ],
    expected: { state: 'verified' },
    loses: 1,
  },
  {
    story: 'is no entry of somebody else when the server has trimmed it',
    steps: [
      [10, 'phone', { title: 'Wide crack ' }],
      [11, 'office', { title: 'Wide crack' }],
    ],
    expected: { title: 'Wide crack ' },
  },
  {
    story: 'is told whole if a colleague has archived the issue since',
    steps: [
      [10, 'phone', { state: 'completed', title: 'Wide crack' }],
      [20, 'phone', { description: '<mine>' }],
      [30, 'office', { archivedDate: 30, archiveInitiator: 'u2', description: 'theirs' }],
    ],
    expected: { state: 'completed', title: 'Wide crack', description: 'theirs' },
    told: 'archived Crack<br>title: Wide crack<br>description: &lt;mine&gt;',
  },
])('what was entered on a phone without a network $story', async ({ before = issue, steps, expected, told, loses }) => {
  expect(await work(ObjectType.TASK, before, steps, undefined, loses)).toMatchObject(expected);
  expect(notices).toEqual(told ? [told] : []);
});

test.each<{ story: string; steps: Step[]; told?: string; loses?: number }>([
  {
    story: 'is told whose newer one it replaces, once',
    steps: [
      [10, 'phone', visit(12)],
      [20, 'office', visit(15)],
    ],
    told: 'moved Roof 15 January 2027, 10:00 - 11:00',
    loses: 1,
  },
  {
    story: 'is told whose earlier one it replaces, which he had not seen',
    steps: [
      [1, 'office', visit(15)],
      [20, 'phone', visit(12)],
    ],
    told: 'moved Roof 15 January 2027, 10:00 - 11:00',
  },
  {
    story: 'is told if the office has removed it',
    steps: [
      [10, 'phone', visit(12)],
      [20, 'office', { startTime: null, endTime: null }],
    ],
    told: 'timeRemoved Roof',
  },
  {
    story: 'is told, once, if its reviewer has decided on it meanwhile',
    steps: [
      [1, 'office', { status: 'accepted' }],
      [20, 'phone', visit(12)],
    ],
    told: 'decided Roof',
    loses: 1,
  },
  {
    story: 'reads nothing of his own earlier one, nor of another change',
    steps: [
      [10, 'phone', visit(11)],
      // With a further field, this is an update of its own.
      [20, 'phone', { ...visit(12), status: 'planned' }],
      [30, 'office', { reviewers: ['u2'] }],
    ],
    loses: 1,
  },
  {
    story: 'reads nothing if the office has chosen the same',
    steps: [
      [10, 'phone', visit(12)],
      [20, 'office', visit(12)],
    ],
  },
])('a time of an inspection that was set without a network stays, and its user $story', async (row) => {
  const before = { id: 'i', type: ObjectType.INSPECTION_REQUEST, title: 'Roof', status: 'new', ...visit(10) };
  expect(await work(ObjectType.INSPECTION_REQUEST, before, row.steps, undefined, row.loses)).toMatchObject(visit(12));
  expect(notices).toEqual(row.told ? [row.told] : []);
});

test('answers of a form that somebody else has given since stay, and the notice names them as the form does', async () => {
  const [ann, bob] = ['a'.repeat(24), 'b'.repeat(24)];
  const options = [{ const: 'x1', title: 'Rain' }];
  const points = {
    title: 'Points',
    groups: [{ id: 'a', items: [{ id: '1', name: 'Dry' }] }],
    variants: [{ id: 'y', name: 'Yes' }],
  };
  const properties = {
    ...{
      sky: { title: 'Weather', oneOf: options },
      crew: { title: 'Crew', type: 'number' },
      by: { title: 'By', type: 'user' },
    },
    ...{ men: { type: 'user', multiple: true }, place: { type: 'dictionary', default: [1] } },
    ...{ points, unit: { title: 'Unit', type: 'text', default: 'm' }, sum: { type: 'number', disabled: true } },
    works: { properties: { shift: { title: 'Shift', default: 'day' } } },
    verdict: { type: 'text', hidden: true },
    defects: { type: 'textarea', title: 'Defects', hidden: true },
  };
  const before = { id: 'i', type: ObjectType.FORM_INSTANCE, formId: 'f', title: 'Roof', data: {} };
  const own = {
    sky: 'x1',
    crew: 0,
    by: [ann],
    men: [ann],
    place: [2],
    points: { 'a.1': 'y', 'a.2': 'y' },
    unit: 'm',
    sum: 1,
    verdict: 'good',
    defects: 'torn',
    left: 'mine',
  };
  const theirs = {
    ...{ sky: 'x2', crew: 5, by: [bob], points: { 'a.1': 'n' }, unit: 'kg' },
    ...{ sum: 2, verdict: 'bad', defects: 'wet' },
  };
  const works = { shift: 'night' };
  const form = { id: 'f', scheme: { properties } };
  const stored = await work(
    ObjectType.FORM_INSTANCE,
    before,
    [
      [10, 'phone', { data: { ...own, works } }],
      // The form has entered the default by itself.
      [20, 'office', { data: { ...theirs, men: [bob], place: [1], works: { shift: 'day' } } }],
    ],
    form,
  );
  const merged = { men: [bob, ann], points: { 'a.1': 'n', 'a.2': 'y' } };
  expect(stored.data).toEqual({ ...theirs, ...merged, works, place: [2], left: 'mine' });
  expect(notices).toEqual(['replaced Roof Weather: Rain<br>Crew: 0<br>By<br>Dry: Yes<br>Defects: torn']);
});

test('whose answers replace earlier ones, which he had not seen, is told these', async () => {
  const variants = [
    { id: 'y', name: 'Yes' },
    { id: 'n', name: 'No' },
  ];
  const points = { groups: [{ id: 'a', items: [{ id: '1', name: 'Dry' }] }], variants };
  const before = { id: 'i', type: ObjectType.FORM_INSTANCE, formId: 'f', title: 'Roof', data: { points: {} } };
  const verdicts = { state: 'accepted', walls: 'offered' };
  const own = { state: 'offered', walls: 'accepted' };
  const steps: Step[] = [
    // The form has entered the shift by itself.
    [1, 'office', { data: { points: { 'a.1': 'n' }, crew: 4, by: ['u2'], shift: 'day', ...verdicts } }],
    [30, 'phone', { data: { points: { 'a.1': 'y' }, crew: 5, by: ['u1'], shift: 'night', ...own } }],
  ];
  const crew = { title: 'Crew', type: 'number' };
  const by = { title: 'By:', type: 'user' };
  const shift = { title: 'Shift', enum: ['day', 'night'], default: 'day' };
  const state = { title: 'State', type: 'status' };
  const walls = { title: 'Walls', type: 'status' };
  const statuses = ['Offered', 'Accepted'].map((name) => ({ id: name.toLowerCase(), name }));
  answerQueries(async () => statuses);
  const form = { id: 'f', scheme: { properties: { points, crew, by, shift, state, walls } } };
  const { data } = await work(ObjectType.FORM_INSTANCE, before, steps, form);
  expect(data).toMatchObject({ points: { 'a.1': 'y' }, crew: 5, shift: 'night', state: 'accepted', walls: 'accepted' });
  expect(notices).toEqual([
    'replacedChoice Roof State (Offered)<br>replaces Roof Dry: No<br>Crew: 4<br>overruled Roof By:, Walls (Offered)',
  ]);
});

test.each([
  { story: 'that was closed meanwhile', closes: {}, told: ['closed Roof'] },
  { story: 'that somebody has only saved', closes: { isOpen: true }, told: [] },
  { story: 'where his own answer gives way', closes: { crew: 7 }, told: ['replaced Roof Crew: 5'] },
])('who changes a form $story without a network is told so, once', async ({ closes, told }) => {
  const mayChange = vi.fn(async ({ data }: PlainItem) => Boolean((data as PlainItem).isOpen));
  vi.spyOn(DomainContextProvider, 'controllerByType').mockReturnValue({ mayChange } as never);
  const before = { id: 'i', type: ObjectType.FORM_INSTANCE, formId: 'f', title: 'Roof', data: { crew: 4 } };
  const steps: Step[] = [
    [10, 'phone', { data: { crew: 5 }, updatedDate: 10 }],
    [20, 'office', { data: { crew: 4, verdict: 'good', ...closes }, updatedDate: 20 }],
  ];
  const form = { id: 'f', scheme: { properties: { crew: { title: 'Crew', type: 'number' } } } };
  await work(ObjectType.FORM_INSTANCE, before, steps, form, 1);
  expect(notices).toEqual(told);
});

test('an inspector without a network accepts what its contractor, beside him, has offered two minutes before', async () => {
  const statuses = ['offered', 'accepted'].map((id) => ({ id, name: id }));
  // The connection comes and goes.
  answerQueries(vi.fn(async () => statuses).mockRejectedValueOnce(LOST));
  const form = { id: 'f', scheme: { properties: { walls: { title: 'Walls', type: 'status' } } } };
  const before = { id: 'i', type: ObjectType.FORM_INSTANCE, formId: 'f', title: 'Roof', data: {} };
  const steps: Step[] = [
    [1, 'office', { data: { walls: 'offered' } }],
    [3, 'phone', { data: { walls: 'accepted' } }],
  ];
  expect(await work(ObjectType.FORM_INSTANCE, before, steps, form)).toMatchObject({ data: { walls: 'accepted' } });
  expect(notices).toEqual(['overruled Roof Walls (offered)']);
});

test('answers that somebody else has given since stay also where another program had stored empty texts and groups', async () => {
  const before = { id: 'i', type: ObjectType.FORM_INSTANCE, data: { remark: '', place: { at: '' }, walls: [] } };
  const theirs = { remark: 'dry', place: { at: 'roof' }, walls: { state: 'dry' } };
  const steps: Step[] = [
    // Forms leave out what is empty.
    [10, 'phone', { data: { crew: 2, walls: { state: 'wet' } } }],
    [20, 'office', { data: theirs }],
  ];
  expect((await work(ObjectType.FORM_INSTANCE, before, steps)).data).toEqual({ ...theirs, crew: 2 });
});

test('a colleague is later also if the clock of the phone runs an hour ahead', async () => {
  const answer = (minutes: number) =>
    void readAnswer(JSON.stringify({ code: 0, time: Date.now() - minutes * MINUTE_MS }));
  answer(60);
  // The phone has slept before it read this one.
  answer(180);
  onTestFinished(() => answer(0));
  const steps: Step[] = [
    [70, 'phone', { description: 'mine' }],
    [100, 'phone', { state: 'verified' }],
    [20, 'office', { description: 'theirs', state: 'completed' }],
  ];
  expect(await work(ObjectType.TASK, issue, steps)).toMatchObject({ description: 'theirs', state: 'verified' });
  expect(notices).toEqual(['replaced Crack description: mine']);
});

test('whoever opens an issue that he has seen verified does so also if the clock of his phone is an hour behind', async () => {
  vi.spyOn(ServerClock, 'toServerDate').mockImplementation((date) => date + 60 * MINUTE_MS);
  const steps: Step[] = [
    [40, 'office', { state: 'verified' }],
    [10, 'phone', { state: 'opened' }],
  ];
  expect(await work(ObjectType.TASK, { ...issue, state: 'verified' }, steps)).toMatchObject({ state: 'opened' });
  expect(notices).toEqual([]);
});

test("a sum of the user's numbers stays if somebody else has answered something else", async () => {
  const properties = { amount: { type: 'number' }, sum: { type: 'number', disabled: true }, remark: { type: 'text' } };
  const before = { id: 'i', type: ObjectType.FORM_INSTANCE, formId: 'f', data: {} };
  const steps: Step[] = [
    [10, 'phone', { data: { amount: 5, sum: 5 }, updatedDate: 10 }],
    [20, 'office', { data: { remark: 'dry', sum: 0 }, updatedDate: 20 }],
  ];
  const stored = await work(ObjectType.FORM_INSTANCE, before, steps, { id: 'f', scheme: { properties } });
  expect(stored.data).toEqual({ amount: 5, sum: 5, remark: 'dry' });
});

test.each([
  { formId: 'visit', day: 12 },
  { formId: 'permit', day: 15 },
])(
  'the day in the form of an inspection is the one that its calendar event has got: $formId',
  async ({ formId, day }) => {
    const before = { id: 'i', type: ObjectType.FORM_INSTANCE, formId, data: { day: 10, crew: 2 } };
    const steps: Step[] = [
      [10, 'phone', { data: { day: 12, crew: 3 } }],
      [20, 'office', { data: { day: 15, crew: 4 } }],
    ];
    const form = { id: formId, scheme: { properties: { day: { type: 'datetime' }, crew: { type: 'number' } } } };
    expect((await work(ObjectType.FORM_INSTANCE, before, steps, form)).data).toEqual({ day, crew: 4 });
  },
);

test('fields that a form shows only after an answer are known by their names and defaults', async () => {
  const shown = {
    what: { title: 'What', type: 'text' },
    unit: { title: 'Unit', type: 'text', default: 'm' },
    byScript: { title: 'Verdict', type: 'text', disabled: true },
  };
  const rule = {
    oneOf: [{ properties: { found: { enum: ['no'] } } }, { properties: { found: { enum: ['yes'] }, ...shown } }],
  };
  const form = { id: 'f', scheme: { properties: { found: { enum: ['yes', 'no'] } }, dependencies: { found: rule } } };
  const before = { id: 'i', type: ObjectType.FORM_INSTANCE, formId: 'f', title: 'Roof', data: {} };
  const later: Step[] = [
    [10, 'phone', { data: { found: 'yes', what: 'mine', unit: 'kg' }, updatedDate: 10 }],
    [20, 'office', { data: { found: 'yes', what: 'theirs', unit: 'm' }, updatedDate: 20 }],
  ];
  const stored = await work(ObjectType.FORM_INSTANCE, before, later, form);
  expect([stored.data, notices]).toEqual([{ found: 'yes', what: 'theirs', unit: 'kg' }, ['replaced Roof What: mine']]);
  const earlier: Step[] = [
    [1, 'office', { data: { found: 'yes', what: 'theirs', unit: 'kg', byScript: 'good' } }],
    [10, 'phone', { data: { found: 'yes', what: 'mine', unit: 'm', byScript: 'bad' } }],
  ];
  expect((await work(ObjectType.FORM_INSTANCE, before, earlier, form)).data).toEqual({
    found: 'yes',
    what: 'mine',
    unit: 'kg',
    byScript: 'bad',
  });
  expect(notices.at(-1)).toBe('replaces Roof What: theirs');
});

test('a prepared table stays one also if each answer to another question shows its own', async () => {
  const toShape = (kind: string, ...names: string[]) => ({
    properties: { kind: { enum: [kind] }, rows: { type: 'array', default: names.map((of) => ({ of })) } },
  });
  const rule = { oneOf: [toShape('roof', 'Slope', 'Drain'), toShape('wall', 'Brick', 'Plaster')] };
  const form = { id: 'f', scheme: { properties: { kind: { enum: ['roof', 'wall'] } }, dependencies: { kind: rule } } };
  const before = { id: 'i', type: ObjectType.FORM_INSTANCE, formId: 'f', data: {} };
  const steps: Step[] = [
    [10, 'phone', { data: { kind: 'wall', rows: [{ of: 'Brick', is: 'wet' }, { of: 'Plaster' }] } }],
    [20, 'office', { data: { kind: 'wall', rows: [{ of: 'Brick' }, { of: 'Plaster', is: 'dry' }] } }],
  ];
  const { data } = await work(ObjectType.FORM_INSTANCE, before, steps, form);
  const rows = [
    { of: 'Brick', is: 'wet' },
    { of: 'Plaster', is: 'dry' },
  ];
  expect(data).toEqual({ kind: 'wall', rows });
});

test('whose answers in a table replace those that others have given since is told these', async () => {
  const row = { room: { title: 'Room', type: 'text' }, area: { title: 'Area', type: 'number' } };
  const state = { title: 'State', type: 'radio', oneOf: [{ const: 'x1', title: 'Dry' }] };
  const [by, size] = [
    { title: 'By', type: 'user' },
    { type: 'text', disabled: true },
  ];
  const rows = { type: 'array', items: { properties: { ...row, state, by, size } } };
  const [ann, bob] = ['a'.repeat(24), 'b'.repeat(24)];
  const hall = { room: 'Hall', area: 20, state: 'x0', size: 'S' };
  const store = { room: 'Store', area: 8, state: 'x0', size: 'S' };
  const before = { id: 'i', type: ObjectType.FORM_INSTANCE, formId: 'f', title: 'Roof', data: { rows: [hall, store] } };
  const mine = { ...hall, area: 21, state: 'x2', by: [ann], size: 'M' };
  const theirs = { ...hall, area: 25, state: 'x1', by: [bob], size: 'L' };
  const other = { ...store, area: 9 };
  const steps: Step[] = [
    [10, 'phone', { data: { rows: [mine, store] } }],
    [20, 'office', { data: { rows: [theirs, other] } }],
  ];
  const { data } = await work(ObjectType.FORM_INSTANCE, before, steps, { id: 'f', scheme: { properties: { rows } } });
  expect(data).toEqual({ rows: [mine, other] });
  expect(notices).toEqual(['replaces Roof Hall, Area: 25<br>Hall, State: Dry<br>overruled Roof By']);
});

test('a verdict in a row is merged with the row, and the one that it replaces is told', async () => {
  const properties = { room: { type: 'text' }, floor: { type: 'text' }, verdict: { title: 'Verdict', type: 'status' } };
  const form = { id: 'f', scheme: { properties: { rows: { type: 'array', items: { properties } } } } };
  const toForm = (verdict: string) => ({ data: { rows: [{ room: 'Hall', floor: '2', verdict }] } });
  const before = { id: 'i', type: ObjectType.FORM_INSTANCE, formId: 'f', title: 'Roof', ...toForm('offered') };
  const steps: Step[] = [
    [10, 'phone', toForm('accepted')],
    [20, 'office', toForm('refused')],
  ];
  expect(await work(ObjectType.FORM_INSTANCE, before, steps, form)).toMatchObject(toForm('accepted'));
  expect(notices).toEqual(['overruled Roof Verdict']);
});

test('answers leave the phone also when their form is odd, and dictionaries never answer', async () => {
  answerQueries(async () => {
    throw LOST;
  });
  const before = { id: 'i', type: ObjectType.FORM_INSTANCE, formId: 'f', data: {} };
  const steps: Step[] = [
    [10, 'phone', { data: { crew: 4, sky: 'clear' } }],
    [20, 'office', { data: { crew: 5 } }],
  ];
  const form = { id: 'f', scheme: { properties: { crew: { oneOf: [null], items: null }, sky: null } } };
  expect(await work(ObjectType.FORM_INSTANCE, before, steps, form)).toMatchObject({ data: { sky: 'clear' } });
});

test.each([
  ['the phone has made and sent: it is told', true, ['archived Crack<br>description: mine']],
  ['is new: its user is told of that', false, []],
])('a text goes into the archive with an issue that %s', async (_, isSent, told) => {
  const isTrue = () => true;
  const rest = new RecordingRestService(() => [{ ...issue, archivedDate: 1, archiveInitiator: 'u2' }]);
  const store = new LsQueueRepository(new BrowserCommands(localStore, KEY));
  const queue = new CommandQueue(store, new EventBus(KEY), isTrue, isTrue);
  const writes = new CommandQueueWriteStrategy(new BaseApiService(rest, '/task'), ObjectType.TASK, queue, { log() {} });
  await writes.create(issue);
  if (isSent) await queue.start();
  await vi.advanceTimersByTimeAsync(MINUTE_MS);
  queue.stop();
  await writes.update(issue, { ...issue, description: 'mine' });
  await vi.advanceTimersByTimeAsync(2 * MINUTE_MS);
  await queue.start();
  await vi.advanceTimersByTimeAsync(MINUTE_MS);
  expect([await store.count(), notices]).toEqual([0, told]);
});

test.each([
  {
    story: 'stays, and is told, if a colleague has changed it since',
    minute: 20,
    told: ['refused notDeleted<br>Roof &lt;1&gt;'],
  },
  { story: 'goes if its user has changed it just before', minute: 9, told: [] },
])('an inspection that was deleted on a phone without a network $story', async ({ minute, told }) => {
  const changed = { id: 'i', title: 'Roof <1>', updatedDate: Date.now() + minute * MINUTE_MS };
  const rest = new RecordingRestService((request) => (request.startsWith('GET') ? [changed] : []));
  const isTrue = () => true;
  const store = new LsQueueRepository(new BrowserCommands(localStore, KEY));
  const bus = new EventBus(KEY);
  const kept: string[] = [];
  bus.on(CommandQueueEvents.notRemoved, (id) => void kept.push(id));
  const queue = new CommandQueue(store, bus, isTrue, isTrue);
  const log = { log() {} };
  const [api, forms] = ['/inspection', '/form'].map((path) => new BaseApiService<PlainItem>(rest, path));
  const inspections = new CommandQueueWriteStrategy(api!, ObjectType.INSPECTION_REQUEST, queue, log);
  vi.setSystemTime(Date.now() + 10 * MINUTE_MS);
  await inspections.remove(['i']);
  await new CommandQueueWriteStrategy(forms!, ObjectType.FORM_INSTANCE, queue, log).remove(['f'], 'i');
  vi.setSystemTime(Date.now() + 600 * MINUTE_MS);
  await queue.start();
  await vi.advanceTimersByTimeAsync(MINUTE_MS);
  const deletions = rest.requests.filter((request) => request.startsWith('DELETE'));
  expect([await store.count(), deletions.length, notices]).toEqual([0, told.length ? 0 : 2, told]);
  expect(kept).toEqual(told.length ? ['f', 'i'] : []);
});

test('an issue that was made and closed without a network is closed, although its creation arrives after that', async () => {
  vi.spyOn(CurrentUser, 'getUserId').mockReturnValue('me');
  let stored: PlainItem | undefined;
  const events: object[] = [];
  const rest = new RecordingRestService((request, body) => {
    if (request.startsWith('GET /event')) return events;
    if (request.startsWith('POST')) {
      events.push({ createDate: Date.now(), initiator: 'me', changes: [{ field: 'state' }] });
      return (stored = { ...(body as PlainItem), lastModifiedDate: Date.now() });
    }
    if (request.startsWith('PATCH')) stored = applyPatch(stored!, (body as PatchData).patch);
    return stored ? [stored] : [];
  });
  const isTrue = () => true;
  const store = new LsQueueRepository(new BrowserCommands(localStore, KEY));
  const queue = new CommandQueue(store, new EventBus(KEY), isTrue, isTrue);
  const writes = new CommandQueueWriteStrategy(new BaseApiService(rest, '/task'), ObjectType.TASK, queue, { log() {} });
  await writes.create(issue);
  await writes.update(issue, { ...issue, state: 'verified' });
  vi.setSystemTime(Date.now() + 60 * MINUTE_MS);
  await queue.start();
  await vi.advanceTimersByTimeAsync(MINUTE_MS);
  expect([stored!.state, notices]).toEqual(['verified', []]);
});

test('a text is told if its user may no longer change the issue', async () => {
  const rest = new RecordingRestService((request) => {
    if (request.startsWith('PATCH')) throw { status: 403, message: 'forbidden' };
    return [issue];
  });
  const isTrue = () => true;
  const store = new LsQueueRepository(new BrowserCommands(localStore, KEY));
  const queue = new CommandQueue(store, new EventBus(KEY), isTrue, isTrue);
  const writes = new CommandQueueWriteStrategy(new BaseApiService(rest, '/task'), ObjectType.TASK, queue, { log() {} });
  await writes.update(issue, { ...issue, description: 'a <b>' });
  await writes.update(issue, { ...issue, state: 'completed' });
  await queue.start();
  await vi.advanceTimersByTimeAsync(MINUTE_MS);
  expect(notices).toEqual(['refusedItem Crack forbidden<br>description: a &lt;b&gt;', 'refusedItem Crack forbidden']);
});

test('the texts of a filled form are told if its user may no longer store it', async () => {
  const gate = { of: 'By the gate' };
  const filled = { id: 'i', formId: 'f', title: 'Scaffold', data: { state: 'good', posts: [gate] } };
  const rest = new RecordingRestService((request) => {
    if (/^(POST|PATCH)/.test(request)) throw { status: 403, message: 'forbidden' };
    return [];
  });
  const isTrue = () => true;
  const store = new LsQueueRepository(new BrowserCommands(localStore, KEY));
  const queue = new CommandQueue(store, new EventBus(KEY), isTrue, isTrue);
  const type = ObjectType.FORM_INSTANCE;
  const writes = new CommandQueueWriteStrategy(new BaseApiService(rest, '/form'), type, queue, { log() {} });
  const answered = await writes.update(filled, { ...filled, data: { ...filled.data, state: 'bad', note: 'rope' } });
  await writes.update(answered, {
    ...answered,
    data: { ...answered.data!, note: 'rope <torn>', posts: [{ ...gate, a: 'no 7' }] },
  });
  await writes.create({ ...filled, id: 'new', title: 'Roof', data: { at: { note: 'no rail' } } });
  await queue.start();
  await vi.advanceTimersByTimeAsync(MINUTE_MS);
  expect(notices).toEqual([
    'refusedItem Scaffold forbidden<br>rope &lt;torn&gt;<br>no 7',
    'refusedItem Roof forbidden<br>no rail',
  ]);
});

test('a server that fails at one item gets what was entered in the others', async () => {
  const rest = new RecordingRestService((request) => {
    if (request.startsWith('GET') && request.includes('broken')) throw { status: 500 };
    return [issue];
  });
  const store = new LsQueueRepository(new BrowserCommands(localStore, KEY));
  const isTrue = () => true;
  const queue = new CommandQueue(store, new EventBus(KEY), isTrue, isTrue);
  const writes = new CommandQueueWriteStrategy(new BaseApiService(rest, '/task'), ObjectType.TASK, queue, { log() {} });
  for (const id of ['broken', 'i']) await writes.update({ ...issue, id }, { ...issue, id, description: 'mine' });
  vi.setSystemTime(Date.now() + 2 * MINUTE_MS);
  await queue.start();
  await vi.advanceTimersByTimeAsync(2 * MINUTE_MS);
  queue.stop();
  expect((await store.getAll()).map(({ entityId }) => entityId)).toEqual(['broken']);
});

test('the verdict of a reviewer stays also if the user has gone on with the description', async () => {
  const before = { id: 'i', type: ObjectType.INSPECTION_REQUEST, title: 'Roof', status: 'new', description: '' };
  const steps: Step[] = [
    [10, 'phone', { status: 'accepted', description: 'dry' }],
    [20, 'office', { status: 'rejected' }],
    [30, 'phone', { description: 'dry, clean' }],
  ];
  expect(await work(ObjectType.INSPECTION_REQUEST, before, steps)).toMatchObject({
    status: 'rejected',
    description: 'dry, clean',
  });
  expect(notices).toEqual(['replacedChoice Roof status']);
});
