import { expect, onTestFinished, test } from 'vitest';
import { notify } from '~/kernel/ports/notify';
import { type Edits, FormSession } from './FormSession';
import type { ScriptedItem } from './ScriptedItem';
import { words } from './words';

type Data = Record<string, unknown>;

interface Hooks {
  canChange?: (data: Data) => void;
  onSave?: (record: { data: Data }) => object;
  viewUpdate?: ScriptedItem['viewUpdate'];
}

class Item implements ScriptedItem {
  constructor(
    private values: Data,
    private readonly hooks: Hooks = {},
  ) {}

  get data(): Data {
    return this.values;
  }

  set data(data: Data) {
    this.hooks.canChange?.(data);
    this.values = data;
  }

  get viewUpdate() {
    return this.hooks.viewUpdate;
  }

  clone(): this {
    return new Item(structuredClone(this.values), this.hooks) as this;
  }

  toDTO() {
    return { data: structuredClone(this.values) };
  }

  onSave(): object {
    return this.hooks.onSave?.(this.toDTO()) ?? this.toDTO();
  }
}

const FORM = { id: 'form', title: 'Permit', scheme: { properties: { crew: { type: 'user', multiple: true } } } };
const [ANN, BOB] = ['a'.repeat(24), 'b'.repeat(24)];

const photo = (id: string) => ({ id, originalFileName: '' });

function open(data: Data, hooks?: Hooks) {
  const session = new FormSession<Item>();
  session.receive(new Item(data, hooks), FORM);
  return session;
}

test.each<[string, Data, Data, Data, Data, afterKill?: Data]>([
  ['without edits shows the new version', { a: 1 }, { a: 1 }, { a: 2, b: 1 }, { a: 2, b: 1 }],
  ['keeps what was typed beside it', { a: 1, b: 1 }, { a: 9, b: 1 }, { a: 1, b: 2 }, { a: 9, b: 2 }],
  ['keeps what was typed in the same field', { a: 1 }, { a: 9 }, { a: 2 }, { a: 9 }, { a: 2 }],
  ['fills an emptied field again', { a: 1, b: 1 }, { b: 9 }, { a: 2, b: 1 }, { a: 2, b: 9 }],
  ['fills an emptied field with a default again', { a: 1, b: 1 }, { a: null, b: 9 }, { a: 2, b: 1 }, { a: 2, b: 9 }],
  ['keeps an emptied field if it changes nothing', { a: 1, b: 1 }, { b: 1 }, { a: 1, b: 1 }, { b: 1 }],
  ['adds its rows to a changed list', { a: ['x', 'y'] }, { a: ['y'] }, { a: ['x', 'y', 'z'] }, { a: ['y', 'z'] }],
  [
    'adds its person to a list that was empty',
    {},
    { crew: [ANN] },
    { crew: [BOB] },
    { crew: [BOB, ANN] },
    { crew: [ANN, BOB] },
  ],
  ['brings back no removed photo', { a: [photo('x')] }, {}, { a: [photo('x'), photo('y')] }, { a: [photo('y')] }],
  ['keeps an emptied field if only others have changed', { a: 1, b: 1 }, { b: 1 }, { a: 1, b: 2 }, { b: 2 }],
  [
    'leaves rows apart that the user has only begun',
    {},
    { a: [{ at: 'wall' }, { at: 'roof' }] },
    {
      a: [
        { at: 'wall', is: 'wet' },
        { at: 'roof', is: 'torn' },
      ],
    },
    { a: [{ at: 'wall', is: 'wet' }, { at: 'roof', is: 'torn' }, { at: 'wall' }, { at: 'roof' }] },
    { a: [{ at: 'wall' }, { at: 'roof' }, { at: 'wall', is: 'wet' }, { at: 'roof', is: 'torn' }] },
  ],
  ['merges a group', { at: { x: 1, y: 1 } }, { at: { x: 9, y: 1 } }, { at: { x: 1, y: 2 } }, { at: { x: 9, y: 2 } }],
])("a colleague's save %s", (_, base, typed, received, shown, afterKill = shown) => {
  const session = open(base);
  session.changeData(typed);
  const kept = JSON.stringify(session.edits);
  session.receive(new Item(received), FORM);
  expect(session.item?.data).toEqual(shown);
  expect(session.hasChanges).toBe(JSON.stringify(shown) !== JSON.stringify(received));
  // After a kill of the app, the user finds the same, perhaps weeks later. So what has been entered in the same field
  // since is newer.
  const next = open(received);
  next.restore(JSON.parse(kept) as Edits);
  expect(next.item?.data).toEqual(afterKill);
});

test('of two texts for one field, the one that is lost is told, once', async () => {
  const notices: string[] = [];
  onTestFinished(notify.fill((_, text) => void notices.push(text.split('<br>').slice(1).join())));
  const answer = { type: 'string', title: 'Answer' };
  const [sum, reason] = ['Sum', 'Reason'].map((title) => ({ ...answer, title, hidden: true }));
  const form = { ...FORM, scheme: { properties: { answer, remark: answer, sum, reason } } };
  const viewUpdate = () => ({
    scheme: { properties: { ...form.scheme.properties, reason: { ...reason, hidden: false } } },
  });
  const openAgain = (data: Data) => {
    const session = new FormSession<Item>();
    session.receive(new Item(data, { viewUpdate }), form);
    return session;
  };
  const session = openAgain({ answer: 'dry' });
  session.changeData({ answer: 'wet', sum: '1' });
  await session.save(async (item) => item);
  session.changeData({ answer: 'wet & cold', sum: '2', reason: 'rain' });
  session.receive(new Item({ answer: 'wet', sum: '1' }, { viewUpdate }), form);
  expect(notices).toEqual([]);
  const theirs = { answer: 'damp', remark: 'new', sum: '3', reason: 'leak' };
  for (const _ of [1, 2]) session.receive(new Item(theirs), form);
  expect(notices.splice(0)).toEqual(['Answer: damp,Reason: leak']);

  // The server may have any text whose save got no answer.
  for (const text of ['cold', 'very cold']) {
    session.changeData({ ...theirs, answer: text });
    await session.save(() => Promise.reject(new Error('lost'))).catch(() => {});
  }
  for (const answer of ['cold', 'warm']) session.receive(new Item({ ...theirs, answer }), form);
  expect(notices.splice(0)).toEqual(['Answer: warm']);

  const former = { data: { answer: 'dry' } };
  // The phone has ended the app before the colleague's save.
  openAgain(theirs).restore({ former, latter: { data: { answer: 'wet' } } });
  expect(notices).toEqual(['Answer: wet']);
});

test('prepared rows that are still empty stay, whether the form comes again before its first save or the app was killed', () => {
  const prepared = ['Wall', 'Roof', 'Door'].map((of) => ({ of }));
  const rows = prepared.map((row) => ({ ...row, unit: 'm' }));
  const filled = rows.with(1, { of: 'Flat roof', unit: 'm' });
  const session = open({});
  // The renderer adds the defaults of the columns after the rows.
  for (const defaults of [prepared, rows]) session.changeData({ rows: defaults, place: { rows: defaults } }, false);
  // A field that shows the items of a view writes them into the form.
  session.changeData({}, false, { path: ['seen'], update: () => ['y'] });
  const shown = { rows: filled, place: { rows: filled }, seen: ['y'] };
  session.changeData(shown);
  const kept = JSON.stringify(session.edits);
  session.receive(new Item({ other: 1 }), FORM);
  expect(session.item?.data).toEqual({ other: 1, ...shown });
  for (const isCreation of [false, true]) {
    const next = new FormSession<Item>({ isCreation });
    next.receive(new Item({}), FORM);
    next.restore(JSON.parse(kept) as Edits);
    expect(next.item?.data).toEqual(shown);
  }
});

test('prepared rows that are still empty stay when only something else was saved before, such as a status', async () => {
  const rows = [{ of: 'Wall' }, { of: 'Roof' }];
  const filled = rows.with(1, { of: 'Flat roof' });
  const session = open({});
  session.changeData({ rows }, false);
  // The user types on during the save.
  await session.save(async () => {
    session.changeData({ rows: filled });
    return new Item({});
  });
  session.receive(new Item({}), FORM);
  expect(session.item?.data).toEqual({ rows: filled });
});

test('a prepared table that an answer has made appear stays one when a colleague has begun it, too', () => {
  const prepared: Data[] = ['Slope', 'Drain', 'Edge'].map((of) => ({ of }));
  const rows: Data[] = prepared.map((row) => ({ ...row, unit: 'm' }));
  const fill = (place: number, is: string) => ({ kind: 'roof', rows: rows.with(place, { ...rows[place], is }) });
  const session = open({});
  session.changeData({ kind: 'roof' });
  for (const defaults of [prepared, rows]) session.changeData({ kind: 'roof', rows: defaults }, false);
  session.changeData(fill(0, 'wet'));
  session.receive(new Item({ note: 'x' }), FORM);
  expect(session.item?.data).toEqual({ note: 'x', ...fill(0, 'wet') });
  const drain = { of: 'Drain', unit: 'cm', is: 'dry' };
  session.receive(new Item({ kind: 'roof', rows: rows.with(1, drain) }), FORM);
  expect(session.item?.data).toEqual({ kind: 'roof', rows: [{ ...rows[0], is: 'wet' }, drain, rows[2]] });
});

test('whoever only sets a status stores no defaults, also when the form has come again', async () => {
  const session = open({});
  session.changeData({ rows: [{ of: 'Wall' }] }, false);
  session.receive(new Item({}), FORM);
  await session.save(async (item, base) => {
    expect(item.data).toEqual(base.data);
    return item;
  });
});

test('an answer that a colleague removes right after its save does not stay as if it were a default', async () => {
  const session = open({});
  session.changeData({ remark: 'dry' });
  await session.save(async (item) => item.clone());
  session.receive(new Item({}), FORM);
  expect(session.item?.data).toEqual({});
});

test('a default that belongs to another default goes when a colleague has chosen otherwise', () => {
  const session = open({});
  session.changeData({ place: 'wall', height: 3 }, false);
  session.receive(new Item({ place: 'roof' }), FORM);
  expect(session.item?.data).toEqual({ place: 'roof' });
});

test.each([false, true])('the end of an upload does not remove the photo of a colleague', async (keepsRemovals) => {
  const [actId, ownId, othersId] = ['a', 'b', 'c'].map((digit) => digit.repeat(24));
  const [act, sent, own, others] = [{ id: actId }, { id: ownId }, { id: ownId, url: 'own.png' }, { id: othersId }];
  const session = new FormSession<Item>({ keepsRemovals });
  session.receive(new Item({ photos: [actId, sent] }), undefined);
  session.changeData({ photos: [act, own] });
  session.receive(new Item({ photos: [actId, sent, others] }), undefined);
  expect(session.item?.data).toEqual({ photos: [act, own, others] });
});

test('if asked for, what the user has emptied stays empty', () => {
  const session = new FormSession<Item>({ keepsRemovals: true });
  session.receive(new Item({ points: { a: 1, b: 1 } }), undefined);
  session.changeData({ points: { b: 1 } });
  session.receive(new Item({ points: { a: 1, b: 2, c: 1 } }), undefined);
  expect(session.item?.data).toEqual({ points: { b: 2, c: 1 } });
});

test('after a save, edits are measured against what was sent, also those typed meanwhile', async () => {
  const session = open({ a: 1, b: 1, c: 1 });
  session.changeData({ a: 2, b: 1, c: 1 });
  await session.save(async (item) => {
    session.changeData({ a: 2, b: 5 });
    return item.clone();
  });
  expect(session.item?.data).toEqual({ a: 2, b: 5 });
  expect(session.hasChanges).toBe(true);
  session.changeData({ a: 2, b: 1, c: 1 });
  expect(session.hasChanges).toBe(false);
  session.changeData({ a: 1, b: 1, c: 1 });
  expect(session.hasChanges).toBe(true);
});

test('what a field updates by itself holds for later versions, is no change, and leaves with the next save', async () => {
  const session = open({ a: 1, seen: ['x'] });
  session.changeData({}, false, { path: ['seen'], update: () => ['y'] });
  session.receive(new Item({ a: 2, seen: ['z'] }), FORM);
  expect([session.item?.data, session.hasChanges]).toEqual([{ a: 2, seen: ['y'] }, false]);
  // The form was drawn before the update.
  session.changeData({ a: 3, seen: ['z'] });
  expect(session.hasChanges).toBe(true);
  await session.save(async (item, base) => {
    expect([base.data, item.data]).toEqual([
      { a: 2, seen: ['z'] },
      { a: 3, seen: ['y'] },
    ]);
    return item.clone();
  });
  session.receive(new Item({ a: 3, seen: ['z'] }), FORM);
  expect([session.item?.data, session.hasChanges]).toEqual([{ a: 3, seen: ['y'] }, false]);
});

test('an update that a hook refuses keeps neither the user from editing nor others from being stored', () => {
  const canChange = ({ seen }: Data) => {
    if (seen) throw new Error('Not by hand');
  };
  const session = open({ a: 1 }, { canChange });
  for (const field of ['listed', 'seen']) session.changeData({}, false, { path: [field], update: () => ['y'] });
  session.changeData({ a: 2 });
  expect(session.item?.data).toEqual({ a: 2, listed: ['y'] });
});

test("what a colleague has changed is no edit of the user, also if his version refuses the user's text", async () => {
  onTestFinished(notify.fill(() => {}));
  const accepted = () =>
    new Item(
      { a: 1, status: 'accepted' },
      {
        canChange() {
          throw new Error('Accepted');
        },
      },
    );
  const session = open({ a: 1, status: 'open' });
  session.changeData({ a: 2, status: 'open' });
  session.receive(accepted(), FORM);
  await session.save(async (item, base) => {
    expect([base.data, item.data]).toEqual([
      { a: 1, status: 'open' },
      { a: 2, status: 'open' },
    ]);
    session.changeData({ a: 3, status: 'open' });
    return accepted();
  });
  session.receive(new Item({ a: 2, status: 'reopened' }), FORM);
  expect(session.item?.data).toEqual({ a: 3, status: 'reopened' });
});

test('a failed save keeps the edits', async () => {
  const session = open({ a: 1 });
  session.changeData({ a: 2 });
  await expect(session.save(() => Promise.reject(new Error('refused')))).rejects.toThrow('refused');
  expect([session.item?.data, session.hasChanges]).toEqual([{ a: 2 }, true]);
});

test('defaults that the form adds, and what "onSave" removes, are no changes', () => {
  const session = open({ a: 1 }, { onSave: ({ data }) => ({ ...data, draft: undefined }) });
  session.changeData({ a: 1, b: 0 }, false);
  session.changeData({ a: 1, b: 0, draft: 'x' });
  expect(session.hasChanges).toBe(false);
  session.changeData({ a: 1, b: 1 });
  expect(session.hasChanges).toBe(true);
  session.changeData({ a: 1, b: 0, rows: [{ of: 'Rust' }] });
  session.changeData({ a: 1, b: 0, rows: [{ of: 'Rust', is: 'open' }] }, false);
  expect(session.hasChanges).toBe(true);
});

test('a form follows defaults that a hook only allows beside an answer of the user', () => {
  const session = open(
    {},
    {
      canChange({ kind, height }) {
        if (height && !kind) throw new Error('Height of what?');
      },
      viewUpdate(argument) {
        const { item, form } = argument as { item: { data: Data }; form: object };
        return { ...form, title: `Permit ${String(item.data.height)}` };
      },
    },
  );
  session.changeData({ kind: 'wall' });
  session.changeData({ kind: 'wall', height: 3 }, false);
  expect([session.item?.data, session.form?.title]).toEqual([{ kind: 'wall', height: 3 }, 'Permit 3']);
});

test('a refused change says why and leaves the form as it was; a failed "viewUpdate" leaves the form shown before', () => {
  const notices: string[] = [];
  onTestFinished(notify.fill((_, text) => void notices.push(text)));
  const session = open(
    { a: 1 },
    {
      canChange({ a }) {
        if (a === 2) throw new Error('Not after the inspection');
        if (a === 3) throw new Error('');
      },
      viewUpdate(argument) {
        const { item, form } = argument as { item: { data: Data }; form: object };
        if (item.data.a === 4) throw new Error('No title');
        return item.data.a === 5 ? 'no form' : { ...form, title: `Permit ${String(item.data.a)}` };
      },
    },
  );
  session.changeData({ a: 2 }, false);
  for (const a of [2, 3, 4, 5]) session.changeData({ a });
  expect(notices).toEqual(['Not after the inspection', words.text('formInstance.canNotUpdate'), 'No title']);
  expect([session.item?.data, session.form?.title]).toEqual([{ a: 5 }, 'Permit 1']);

  const viewUpdate = () => {
    throw new Error('No title');
  };
  expect(open({}, { viewUpdate }).form).toBe(FORM);
  // The screen says that there is no form, and the reader can do nothing about the script.
  new FormSession<Item>().receive(new Item({}, { viewUpdate }), { ...FORM, scheme: null });
  expect(notices).toHaveLength(4);
});
