import { useLayoutEffect, useState } from 'react';
import { afterEach, beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { Broadcast } from '~/kernel/base/Broadcast';
import { beIn } from '~/kernel/dates/beIn.testing';
import { Helper } from '~/kernel/Helper';
import { notify } from '~/kernel/ports/notify';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { hookEvaluator } from '~/data/hooks/HookEvaluator';
import { DateText } from '~/components/pickers/DateText';
import { renderRoot } from '~/components/root/renderRoot';
import { dropStrayPresses } from '~/page-framework/dom/dropStrayPresses';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import type { FormData } from './clearEmptyFields';
import { CustomForm, type CustomFormHandle } from './CustomForm';
import { CustomFormUIController } from './CustomFormUIController';
import type { FormScheme } from './FormScheme';

const place = document.body.appendChild(document.createElement('div'));
const field = (name: string) => page.getByRole('textbox', { name });
const onSubmit = vi.fn<(data: FormData) => void>();
const onLoad = vi.fn();
let end = () => {};
let data: FormData;
let handle: CustomFormHandle | null;
let show: (scheme: FormScheme) => void;
let store: (stored: FormData) => void;

function Owner({ scheme: first, stored }: { scheme: FormScheme; stored: FormData }) {
  const [scheme, setScheme] = useState(first);
  const [shown, setShown] = useState(stored);
  useLayoutEffect(() => {
    data = shown;
    show = setScheme;
    store = setShown;
  }, [shown]);
  return (
    <CustomForm
      formSchema={{ scheme }}
      formData={shown}
      found={{ scheme: first, data: stored }}
      onChange={(next) => next.name !== 'no' && setShown(next)}
      onSubmit={onSubmit}
      onLoad={onLoad}
      formRef={(made) => void (handle = made)}
    >
      <button type="button" onClick={() => handle?.submit()}>
        Save
      </button>
    </CustomForm>
  );
}

const save = page.getByRole('button', { name: 'Save' });
const draw = (scheme: FormScheme, stored: FormData = {}) =>
  void (end = renderRoot(place, <Owner scheme={scheme} stored={stored} />));

async function open(scheme: FormScheme, stored?: FormData): Promise<void> {
  draw(scheme, stored);
  await expect.element(save).toBeVisible();
}

const messages = () => Array.from(place.querySelectorAll('p'), ({ textContent }) => textContent);

beforeAll(() => {
  speakInTests('en');
  // The content policy of the app's own page, under which no script may be made from text.
  const policy = document.createElement('meta');
  policy.httpEquiv = 'Content-Security-Policy';
  policy.content = "script-src 'self' 'wasm-unsafe-eval'";
  document.head.append(policy);
});
afterEach(() => {
  end();
  onSubmit.mockClear();
});

const REQUIRED = 'This field is required';
const NAMES: FormScheme = {
  properties: {
    name: { type: 'text', title: 'Name' },
    site_name: { type: 'text', title: 'Site' },
    place: {
      type: 'object',
      title: 'Place',
      required: ['floor'],
      properties: { floor: { type: 'text', title: 'Floor' } },
    },
  },
  required: ['name', 'site_name'],
};

test('leaving a field changes only its own message, and a press of the button that then moves counts', async () => {
  await open(NAMES);
  await field('Floor').click();
  await field('Name').click();
  await expect.poll(messages).toEqual([REQUIRED]);
  await save.click();
  await expect.poll(messages).toEqual([REQUIRED, REQUIRED, REQUIRED]);
  await expect.element(field('Name')).toHaveFocus();
  await expect.element(field('Name')).toHaveAccessibleDescription(REQUIRED);
  for (const [left, name] of ['Floor', 'Site'].entries()) {
    await field(name).fill('A');
    await userEvent.tab();
    await expect.poll(messages).toHaveLength(2 - left);
  }
  await field('Name').click();
  await userEvent.keyboard('A');
  expect(onSubmit).not.toHaveBeenCalled();
  await save.click();
  await expect.poll(() => onSubmit.mock.calls).toEqual([[{ name: 'A', site_name: 'A', place: { floor: 'A' } }]]);
  expect(data).toEqual({ name: 'A', site_name: 'A', place: { floor: 'A' } });
});

const GOOD = { type: 'text', title: 'Good' };
const REFERENCE = { $ref: '#/definitions/gone' };
const WHOLE = { $ref: '#' };

test.each<[string, unknown, isShown: boolean]>([
  ['no scheme', null, false],
  ['a field that is null', { properties: { good: GOOD, odd: null } }, true],
  [
    'an option that is null',
    { properties: { good: GOOD, odd: { type: 'select', oneOf: [null, { const: 1 }] } } },
    true,
  ],
  ['a field that contains the whole form', { properties: { good: GOOD, odd: { $ref: '#' } } }, true],
  ['a part that contains the whole form', { properties: { good: GOOD, odd: { properties: { a: WHOLE } } } }, true],
  ['a choice between unknown parts', { properties: { good: GOOD, odd: { type: 'text', anyOf: [REFERENCE] } } }, true],
  ['an id that is no address', { properties: { good: GOOD, odd: { type: 'text', id: 'urn:odd' } } }, true],
  ['a field named as each object has one', { properties: { good: GOOD, constructor: { type: 'text' } } }, true],
  ['a choice between nothing', { properties: { good: GOOD, odd: { type: 'text', anyOf: 7 } } }, false],
])('a form with %s shows what it can, or says that it cannot', async (_, scheme, isShown) => {
  draw(scheme as FormScheme);
  await expect.element(isShown ? field('Good') : page.getByText('The form cannot be shown')).toBeVisible();
  if (isShown) {
    await save.click();
    await expect.poll(() => onSubmit.mock.calls).toEqual([[{}]]);
    expect(place.textContent).not.toContain('option');
  }
  show(NAMES);
  await expect.element(field('Name')).toBeVisible();
});

test('only a form with patterns loads the engine that checks them, and opens even if that fails', async () => {
  const start = vi.spyOn(hookEvaluator, 'start').mockRejectedValueOnce(new Error('no engine'));
  onTestFinished(() => start.mockRestore());
  draw(NAMES);
  await expect.element(field('Name')).toBeVisible();
  expect(start).not.toHaveBeenCalled();
  show({ properties: { mail: { type: 'email', title: 'Mail' } } });
  await expect.element(field('Mail')).toBeVisible();
  expect(start).toHaveBeenCalled();
});

test('another scheme leaves the caret, the text and the messages', async () => {
  await open(NAMES);
  await save.click();
  await field('Name').click();
  await userEvent.keyboard('ac{ArrowLeft}');
  show({ ...NAMES, properties: { added: { type: 'number', title: 'Added' }, ...NAMES.properties } });
  await expect.element(page.getByLabelText('Added')).toBeVisible();
  await userEvent.keyboard('b');
  await expect.element(field('Name')).toHaveValue('abc');
  expect(messages()).toEqual([REQUIRED, REQUIRED]);
});

test('a press of a name leads to its own field, also if the form below has one of the same name', async () => {
  await open(NAMES);
  const above = document.body.appendChild(document.createElement('div'));
  const endAbove = renderRoot(above, <Owner scheme={NAMES} stored={{}} />);
  onTestFinished(() => {
    endAbove();
    above.remove();
  });
  await expect.poll(() => above.querySelector('label')).not.toBeNull();
  await userEvent.click(above.querySelector('label')!);
  expect(above.contains(document.activeElement)).toBe(true);
});

test('the space that a phone adds to a suggested address does not make it a wrong one', async () => {
  await open({ properties: { mail: { type: 'email', title: 'Mail' } } });
  await field('Mail').fill('lab@example.org ');
  await save.click();
  await expect.poll(() => onSubmit.mock.calls).toEqual([[{ mail: 'lab@example.org' }]]);
});

/** A form that is still to be created, with its button. */
function openNew(scheme: FormScheme): void {
  end = renderRoot(
    place,
    <CustomForm formSchema={{ scheme }} formData={{}} onChange={() => {}} onSubmit={onSubmit}>
      <button>Create</button>
    </CustomForm>,
  );
}

test('the key that closes the keyboard of a phone does not submit a form that is half filled in', async () => {
  const phone = vi.spyOn(Helper, 'isMobile', 'get').mockReturnValue(true);
  onTestFinished(() => phone.mockRestore());
  openNew({ properties: NAMES.properties });
  await field('Name').click();
  await userEvent.keyboard('{Enter}');
  await expect.element(field('Name')).not.toHaveFocus();
  expect(onSubmit).not.toHaveBeenCalled();
});

test('Enter in a field does not submit a form that is half filled in, only on its button', async () => {
  openNew({
    properties: { workers: { type: 'number', title: 'Workers' }, barriers: { type: 'checkbox', title: 'Barriers' } },
  });
  await field('Workers').click();
  for (const submits of [0, 0, 1]) {
    await userEvent.keyboard('{Enter}');
    await expect.poll(() => onSubmit.mock.calls).toHaveLength(submits);
    await userEvent.tab();
  }
});

test('what the caller refuses is taken back', async () => {
  await open(NAMES);
  await field('Name').click();
  const name = field('Name').element() as HTMLInputElement;
  const seen: string[] = [];
  name.addEventListener('input', () => setTimeout(() => seen.push(name.value)));
  await userEvent.keyboard('no');
  // The refused letter must not show even for a moment, or the field would flicker.
  await expect.poll(() => seen).toEqual(['n', 'n']);
  await userEvent.keyboard('b');
  await expect.element(field('Name')).toHaveValue('nb');
});

test('what a script of the form has set back is shown as it is stored when the user leaves the field', async () => {
  const Scripted = () => {
    const [shown, setShown] = useState<FormData>({ name: 'Roof', total: 3 });
    const scheme = { properties: { name: { type: 'text', title: 'Name' }, total: { type: 'number', title: 'Total' } } };
    const correct = ({ name }: FormData) => setShown({ name: String(name).trim(), total: 3 });
    return <CustomForm formSchema={{ scheme }} formData={shown} onChange={correct} onSubmit={onSubmit} />;
  };
  end = renderRoot(place, <Scripted />);
  await field('Total').fill('9');
  await field('Name').click();
  await userEvent.keyboard('{End} top');
  await expect.element(field('Total')).toHaveValue('3');
  await expect.element(field('Name')).toHaveValue('Roof top');
});

test.each([
  ['12,5', '12.5', 12.5],
  ['1,012,500', '1012500', 1_012_500],
  // A figure too many, and one that is replaced after the field was left.
  ['12,5000{Backspace}', '12500', 12_500],
  ['1,234,567{ArrowLeft>4/}{Backspace}{Tab}{Shift>}{Tab}{/Shift}{Home}{ArrowRight>4/}9', '1239567', 1_239_567],
  // A decimal mark that was forgotten at first, with one more figure behind it.
  ['05{ArrowLeft},2', '0.25', 0.25],
  ['-0.50', '-0.50', -0.5],
  ['1 200 m', '1200', 1200],
  ['0', '0', 0],
  ['1-2', '1-2', 1],
])('the number "%s" is shown as %s', async (typed, text, stored) => {
  await open({ properties: { volume: { type: 'number', title: 'Volume' } } });
  await field('Volume').click();
  await userEvent.keyboard(typed);
  await userEvent.tab();
  await expect.element(field('Volume')).toHaveValue(text);
  expect(data).toEqual({ volume: stored });
});

test.each([
  ['\u22123,20', '-3.20', -3.2],
  ['\u22123,200', '-3200', -3200],
  ['1\u00a0234,5\u00a0m\u00b2', '1234.5', 1234.5],
  ['1,5E+05', '1.5E+05', 150_000],
  ['1,23,456', '1,23,456', undefined],
  ['10x20', '10x20', undefined],
])('"%s" from another program is shown as %s, and is never taken for another number', async (copied, text, stored) => {
  await open({ properties: { volume: { type: 'number', title: 'Volume' } } });
  await field('Volume').fill(copied);
  await expect.element(field('Volume')).toHaveValue(text);
  expect(data.volume).toBe(stored);
});

test('half a date, or one with a mistyped year, stays on the screen beside the stored one, and is not submitted; an emptied date is no date', async () => {
  const due = new Date(2026, 2, 12).getTime();
  await open({ properties: { due: { type: 'date', title: 'Due' } }, required: ['due'] }, { due });
  await field('Due').tripleClick();
  await userEvent.keyboard('0105');
  await expect.element(field('Due')).toHaveValue('01.05');
  expect(data).toEqual({ due });
  expect(messages()).toEqual([]);
  await save.click();
  await expect.poll(messages).toEqual(['Enter the date as DD.MM.YYYY']);
  expect(onSubmit).not.toHaveBeenCalled();
  await field('Due').click();
  await userEvent.keyboard('{End}2026');
  await expect.poll(() => data).toEqual({ due: new Date(2026, 4, 1).getTime() });
  await field('Due').clear();
  await expect.poll(messages).toEqual([REQUIRED]);
  expect(data).toEqual({});
  await field('Due').fill('05.01.27');
  await userEvent.tab();
  await expect.poll(messages).toEqual([]);
  expect(data).toEqual({ due: new Date(2027, 0, 5).getTime() });
  await field('Due').fill('06.01.0227');
  await save.click();
  await expect.poll(messages).toHaveLength(1);
  expect([onSubmit.mock.calls, data]).toEqual([[], { due: new Date(2027, 0, 5).getTime() }]);
});

test('today does not lie in the future early in the morning, which some scripts would refuse', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 11, 31, 5) });
  onTestFinished(() => void vi.useRealTimers());
  await open({ properties: { poured: { type: 'date', title: 'Poured' } } });
  await field('Poured').fill('31.12.2026');
  await expect.poll(() => data.poured).toBeLessThanOrEqual(Date.now());
});

test('a day that was entered in another time zone is the same here, and so is the one that is picked in its place', async () => {
  onTestFinished(() => beIn(''));
  for (const zone of ['Asia/Vladivostok', 'Asia/Yekaterinburg', 'Europe/London']) {
    await beIn(zone);
    const due = new Date(2026, 11, 30).getTime();
    await beIn('Europe/Moscow');
    await open({ properties: { due: { type: 'date', title: 'Due' } } }, { due });
    await expect.element(field('Due')).toHaveValue('30.12.2026');
    await page.getByRole('button', { name: 'Choose a date' }).click();
    await page.getByRole('gridcell', { name: '31' }).click();
    await page.getByRole('button', { name: 'OK' }).click();
    await expect.element(field('Due')).toHaveValue('31.12.2026');
    await beIn(zone);
    expect(new Date(data.due as number).getDate(), zone).toBe(31);
    end();
  }
});

test('a key turns a stored date or number into what the field then shows, or leaves it', async () => {
  const properties = { due: { type: 'date', title: 'Due' }, volume: { type: 'number', title: 'Volume' } };
  await open({ properties });
  const fields = [
    { name: 'due', input: field('Due'), toValue: (text: string) => DateText.read(text, DateText.FORMAT)?.getTime() },
    { name: 'volume', input: field('Volume'), toValue: (text: string) => (text ? Number(text) : undefined) },
  ];
  let time = new Date(2026, 2, 12).getTime();
  for (const { name, input, toValue } of fields) {
    const element = input.element() as HTMLInputElement;
    for (const key of ['0', '-', 'a', '{Backspace}']) {
      for (const [start, end] of [[4], [99], [0, 99]] as const) {
        // Somebody else has saved, in the middle of the typing.
        const stored = { due: (time += 86_400_000), volume: -time / 1000 };
        store(stored);
        await expect.poll(() => toValue(element.value)).toBe(stored[name as 'due']);
        element.focus();
        element.setSelectionRange(start, end ?? start);
        await userEvent.keyboard(key);
        const shown = toValue(element.value);
        expect([key, start, data[name]]).toEqual([key, start, Number.isNaN(shown) ? stored[name as 'due'] : shown]);
      }
    }
  }
});

test('whatever is required and missing says so, even if the page does not show it', async () => {
  const properties = {
    agreed: { type: 'checkbox', title: 'Agreed' },
    way: { type: 'buttonSwitcher', title: 'Way', enum: ['pump'] },
    view: { type: 'view', title: 'Remarks' },
  };
  const later = { properties: { later: { type: 'hologram', title: 'Later' } }, required: ['later'] };
  await open({ properties, required: Object.keys(properties), dependencies: { way: later } });
  await save.click();
  await expect.poll(messages).toEqual([REQUIRED, REQUIRED]);
  await page.getByRole('checkbox').click();
  await page.getByRole('button', { name: 'pump' }).click();
  await expect.poll(messages).toEqual([]);
  expect(place.textContent).not.toContain('Later');
  await save.click();
  await expect.element(page.getByText('Check if the fields are filled in correctly: Remarks, Later')).toBeVisible();
  expect(onSubmit).not.toHaveBeenCalled();
});

test('a form that asks for a photo is not saved without one', async () => {
  await open({ properties: { photos: { type: 'attachments', minItems: 1 } }, required: ['photos'] });
  await save.click();
  await expect.element(page.getByText('Check if the fields are filled in correctly', { exact: true })).toBeVisible();
  expect([data, onSubmit.mock.calls]).toEqual([{}, []]);
});

test('a date that was typed when its field was one for texts, and a file that stands alone in place of a list, keep nobody from saving', async () => {
  const properties = { poured: { type: 'date', title: 'Poured' }, photos: { type: 'attachments' } };
  const stored = { poured: '05.03.2026', photos: 'only' };
  await open({ properties }, stored);
  await expect.element(field('Poured')).toHaveValue('05.03.2026');
  await save.click();
  await expect.poll(() => onSubmit.mock.calls).toHaveLength(1);
  expect(data).toEqual(stored);
});

test('a single value in a field that has become a list is shown', async () => {
  await open(
    {
      properties: {
        kinds: { type: 'select', title: 'Kinds', items: { enum: ['a', 'b'], enumNames: ['Hot', 'Cold'] } },
      },
    },
    { kinds: 'a' },
  );
  await expect.element(page.getByRole('combobox', { name: 'Kinds' })).toHaveTextContent('Hot');
});

test('an answer stays when its field becomes a list, or is none any more', async () => {
  const what = { type: 'object', properties: { what: { type: 'text', title: 'What' } } } as const;
  const properties: FormScheme['properties'] = {
    // A former list may have left its "items".
    name: { type: 'text', title: 'Name', items: { type: 'text' } },
    kinds: { type: 'checkboxes', items: { enum: ['hot', 'cold'] } },
    defects: { type: 'array', title: 'Defects', items: what },
    place: { type: 'object', properties: { floor: { type: 'text', title: 'Floor' } } },
  };
  const stored = { kinds: 'hot', defects: { what: 'Rust' }, place: [{ floor: '1' }] };
  await open({ properties }, stored);
  await field('Name').fill('A');
  await expect.poll(() => data).toEqual({ ...stored, name: 'A' });
  await save.click();
  await expect.poll(() => onSubmit.mock.calls).toHaveLength(1);
  await page.getByRole('checkbox', { name: 'cold' }).click();
  await page.getByRole('button', { name: 'Add' }).click();
  await field('What').nth(1).fill('Hole');
  await expect.element(field('Floor')).toHaveValue('1');
  await field('Floor').fill('2');
  const defects = [{ what: 'Rust' }, { what: 'Hole' }];
  await expect.poll(() => data).toEqual({ name: 'A', kinds: ['hot', 'cold'], defects, place: { floor: '2' } });
});

test('an added row has the focus, and takes half a date with it when it goes', async () => {
  await open({ properties: { days: { type: 'array', title: 'Days', items: { type: 'date', title: 'Day' } } } });
  await page.getByRole('button', { name: 'Add' }).click();
  await expect.element(page.getByRole('textbox')).toHaveFocus();
  await userEvent.keyboard('0105');
  await page.getByRole('button', { name: 'Delete: 1' }).click();
  await save.click();
  await expect.poll(() => onSubmit.mock.calls).toEqual([[{}]]);
});

test('an added row whose number a script gives has the focus in the next field', async () => {
  const properties = { no: { type: 'number', title: 'No', disabled: true }, what: { type: 'text', title: 'What' } };
  await open({ properties: { rows: { type: 'array', title: 'Rows', items: { type: 'object', properties } } } });
  await page.getByRole('button', { name: 'Add' }).click();
  await expect.element(field('What')).toHaveFocus();
});

test('a row in which the user is typing stays as it is when a colleague adds and removes others', async () => {
  const properties = { what: { type: 'text', title: 'What' }, count: { type: 'number', title: 'Count' } };
  const toRow = (what: string) => ({ what });
  await open(
    { properties: { rows: { type: 'array', title: 'Rows', items: { type: 'object', properties } } } },
    { rows: ['Rust', 'Crack'].map(toRow) },
  );
  const second = field('Count').nth(1);
  await second.click();
  await userEvent.keyboard('-');
  store({ rows: ['Rust', 'Crack', 'Hole'].map(toRow) });
  await expect.poll(() => field('Count').elements()).toHaveLength(3);
  store({ rows: ['Crack', 'Hole', 'Gap'].map(toRow) });
  await expect.element(field('What').nth(2)).toHaveValue('Gap');
  store({ rows: ['Crack', 'Gap'].map(toRow) });
  await expect.poll(() => field('Count').elements()).toHaveLength(2);
  await userEvent.keyboard('5');
  await expect.poll(() => data).toEqual({ rows: [{ what: 'Crack', count: -5 }, { what: 'Gap' }] });
});

test.each([
  ['a default', () => ({ is: 'open' })],
  ['a number that a script gives', (index: number) => ({ no: index + 1 })],
])('an added row with only %s keeps the focus when a colleague adds another', async (_, prepare) => {
  const properties = { what: { type: 'text', title: 'What' }, is: { type: 'text' }, no: { type: 'number' } };
  const toRows = (...names: string[]) => ({
    rows: names.map((what, index) => ({ ...(what && { what }), ...prepare(index) })),
  });
  await open(
    { properties: { rows: { type: 'array', title: 'Rows', items: { type: 'object', properties } } } },
    toRows('Rust', ''),
  );
  await field('What').nth(1).click();
  store(toRows('Rust', 'Crack', ''));
  await expect.poll(() => field('What').elements()).toHaveLength(3);
  await userEvent.keyboard('Hole');
  await expect.poll(() => data).toEqual(toRows('Rust', 'Crack', 'Hole'));
});

test('a row in which the user is typing keeps the focus when a colleague removes one before it, and a script numbers all anew', async () => {
  const properties = { no: { type: 'number', title: 'No', disabled: true }, what: { type: 'text', title: 'What' } };
  const toRows = (...names: string[]) => ({ rows: names.map((what, index) => ({ no: index + 1, what })) });
  await open(
    { properties: { rows: { type: 'array', title: 'Rows', items: { type: 'object', properties } } } },
    toRows('Rust', 'Crack', 'Ho'),
  );
  await field('What').nth(2).click();
  store(toRows('Crack', 'Ho'));
  await expect.poll(() => field('What').elements()).toHaveLength(2);
  await userEvent.keyboard('{End}le');
  await expect.poll(() => data).toEqual(toRows('Crack', 'Hole'));
});

test('a row in which the user is typing keeps the focus when a script adds up the rows', async () => {
  const number = (title: string, disabled = false) => ({ type: 'number', title, disabled });
  const properties = { no: number('No', true), count: number('Count'), sum: number('Sum', true) };
  const second = { no: 2, count: 7, sum: 7 };
  await open(
    { properties: { rows: { type: 'array', title: 'Rows', items: { type: 'object', properties } } } },
    { rows: [{ no: 1, sum: 0 }, second] },
  );
  await field('Count').first().click();
  await userEvent.keyboard('7');
  store({
    rows: [
      { no: 1, count: 7, sum: 7 },
      { ...second, sum: 14 },
    ],
  });
  await expect.element(field('Sum').last()).toHaveValue('14');
  await userEvent.keyboard('0');
  await expect.poll(() => data).toMatchObject({ rows: [{ count: 70 }, { count: 7 }] });
});

test.each([
  ['a new one, whose names are numbers', {}],
  ['one that a program in PHP has stored empty', { walls: [] }],
])('the answers of a group or a row stay together: %s', async (_, stored) => {
  const text = (title: string) => ({ type: 'text', title });
  const group = (name: string) => ({
    type: 'object',
    title: name,
    properties: { 1: text(`${name} 1`), 2: text(`${name} 2`), note: text(`${name} note`) },
  });
  const properties = { walls: group('Walls'), rows: { type: 'array', items: group('Row') } };
  await open({ properties }, { ...stored, rows: [null] });
  for (const title of ['Walls 2', 'Walls note', 'Row 2', 'Row note']) await field(title).fill(title);
  expect(data).toEqual({
    walls: { 2: 'Walls 2', note: 'Walls note' },
    rows: [{ 2: 'Row 2', note: 'Row note' }],
  });
});

test('a form whose lists cannot be read is not shown until they can be', async () => {
  const parse = vi.spyOn(CustomFormUIController, 'parseCustomJsonForm').mockRejectedValueOnce(new Error('no users'));
  const notices: string[] = [];
  onTestFinished(notify.fill((_, text) => void notices.push(text)));
  onTestFinished(() => parse.mockRestore());
  onLoad.mockClear();
  draw(NAMES);
  await expect.element(page.getByRole('button', { name: 'Try again' })).toBeVisible();
  expect(notices).toEqual(['no users']);
  expect(onLoad).not.toHaveBeenCalled();
  Broadcast.trig(OnlineCheckEvents.changed, 'online');
  await expect.element(field('Name')).toBeVisible();
  expect(onLoad).toHaveBeenCalledOnce();
});

test('a field that the user has emptied stays empty, whatever its default is', async () => {
  const text = (title: string) => ({ type: 'text', title, default: 'B25' }) as const;
  const scheme: FormScheme = {
    properties: {
      mark: text('Mark'),
      checks: { type: 'checklist', default: { 'walls.dry': 'yes' } },
      walls: { type: 'object', title: 'Walls', properties: { wall: text('Wall') } },
      rows: {
        type: 'array',
        title: 'Rows',
        items: { type: 'object', properties: { row: text('Row'), no: { type: 'text' } } },
      },
    },
  };
  await open(scheme, { rows: [{ no: '1' }] });
  await expect.element(field('Mark')).toHaveValue('B25');
  for (const name of ['Mark', 'Wall', 'Row']) await field(name).fill('');
  const emptied = { mark: null, walls: { wall: null }, rows: [{ row: null, no: '1' }] };
  await expect.poll(() => data).toEqual(emptied);
  end();
  await open(scheme, data);
  for (const name of ['Mark', 'Wall', 'Row']) await expect.element(field(name)).toHaveValue('');
  // A hook hides it for a while.
  show({ properties: { ...scheme.properties, mark: { ...text('Mark'), hidden: true } } });
  await expect.element(field('Mark')).not.toBeInTheDocument();
  await field('Wall').fill('Dry');
  show(scheme);
  await expect.element(field('Mark')).toHaveValue('');
});

test('a press takes the answer of a point back, and a double click gives it', async () => {
  onTestFinished(dropStrayPresses());
  const groups = [{ id: 'walls', name: 'Walls', items: [{ id: 'dry', name: 'Dry' }] }];
  const checks = { type: 'checklist', groups, variants: [{ id: 'yes', name: 'Yes' }] };
  await open({ properties: { checks } }, { checks: { 'walls.dry': 'yes' } });
  const yes = page.getByRole('button', { name: 'Yes' });
  await yes.click();
  await expect.element(yes).toHaveAttribute('aria-pressed', 'false');
  await yes.dblClick();
  await expect.element(yes).toHaveAttribute('aria-pressed', 'true');
  expect(data).toEqual({ checks: { 'walls.dry': 'yes' } });
});

test('an answer that its field can no longer show stays as it is stored', async () => {
  const mark = { type: 'select', title: 'Mark', enum: ['B25', 'B30'], default: 'B25' } as const;
  const properties = {
    name: { type: 'text', title: 'Name' },
    mark,
    // Without an answer. Each object has a member of this name.
    constructor: { type: 'text', title: 'Designer' },
    walls: { type: 'object', properties: { wall: { type: 'text' } } },
    rows: { type: 'array', items: { type: 'object', properties: { mark } } },
  };
  const stored = { mark: 'B20', walls: 'Brick', rows: ['Roof', { mark: 'B20' }] };
  await open({ properties } as FormScheme, stored);
  await expect.element(page.getByRole('combobox', { name: 'Mark' }).first()).toHaveTextContent('B20');
  await field('Name').fill('A');
  await expect.poll(() => data).toEqual({ ...stored, name: 'A' });
});

test('a row that is removed from a list with default rows leaves nothing in the next one', async () => {
  const cell = { type: 'text' } as const;
  const rows = {
    type: 'array',
    items: { type: 'object', properties: { machine: cell, hours: cell, unit: { type: 'text', default: 'h' } } },
    default: [{ machine: 'Crane', hours: '8' }, { machine: 'Truck' }],
  };
  await open({ properties: { rows } });
  await page.getByRole('button', { name: 'Delete: 1' }).click();
  await expect.poll(() => data).toEqual({ rows: [{ machine: 'Truck', unit: 'h' }] });
});

test('a double click on the button that removes a row leaves the next one', async () => {
  onTestFinished(dropStrayPresses());
  await open({ properties: { mixers: { type: 'array', items: { type: 'text' } } } }, { mixers: ['A 1', 'B 2', 'C 3'] });
  await page.getByRole('button', { name: 'Delete: 1' }).dblClick();
  await save.click();
  await expect.poll(() => onSubmit.mock.calls).toEqual([[{ mixers: ['B 2', 'C 3'] }]]);
});

test('what is half typed in a row still keeps the form from being saved when the row before it is removed', async () => {
  await open(
    { properties: { depths: { type: 'array', title: 'Depths', items: { type: 'number', title: 'Depth' } } } },
    { depths: [5, 7] },
  );
  await page.getByRole('textbox').nth(1).fill('10');
  await userEvent.keyboard('-12');
  await page.getByRole('button', { name: 'Delete: 1' }).click();
  await expect.element(page.getByRole('textbox')).toHaveValue('10-12');
  await save.click();
  await expect.poll(messages).toEqual(['Enter a number']);
  expect(onSubmit).not.toHaveBeenCalled();
});

test('a rule that shows, hides or asks for another field changes no answer', async () => {
  const cracks = { type: 'radio', title: 'Cracks', enum: ['yes', 'no'] } as const;
  const when = (answer: string, shown: object) => ({ properties: { cracks: { enum: [answer] }, ...shown } });
  const width = { type: 'number', title: 'Width' };
  await open(
    {
      properties: { cracks, name: { type: 'text', title: 'Name' }, photos: { type: 'attachments' } },
      dependencies: { cracks: { oneOf: [when('yes', { width }), when('no', {})] } },
      order: ['name', 'cracks', 'photos'],
    },
    { cracks: 'yes', width: 2, photos: [{ id: 'a' }] },
  );
  await field('Width').fill('2-3');
  await save.click();
  await expect.poll(messages).toEqual(['Enter a number']);
  expect(onSubmit).not.toHaveBeenCalled();
  await page.getByRole('radio', { name: 'no' }).click();
  await expect.element(field('Width')).not.toBeInTheDocument();
  expect(data).toEqual({ cracks: 'no', width: 2, photos: [{ id: 'a' }] });
});

test('of the fields that a rule adds, an emptied one does not get its default again, and a group keeps all answers', async () => {
  const text = (title: string) => ({ type: 'string', title });
  const added = {
    mark: { ...text('Mark'), default: 'B25' },
    walls: { type: 'object', properties: { 1: text('First'), note: text('Note') } },
  };
  const scheme: FormScheme = {
    properties: { poured: { type: 'checkbox', title: 'Poured' } },
    dependencies: { poured: { properties: added } },
  };
  await open(scheme, { poured: true });
  await expect.element(field('Mark')).toHaveValue('B25');
  await field('Mark').fill('');
  for (const name of ['First', 'Note']) await field(name).fill(name);
  expect(data).toEqual({ poured: true, mark: null, walls: { 1: 'First', note: 'Note' } });
});

test('whoever adds a remark to an old form keeps answers whose options are gone, but no floor of another building', async () => {
  const choice = (title: string, options: string[], type = 'radio') => ({ type, title, enum: options });
  const when = (name: string, answer: string, shown: object) => ({
    properties: { [name]: { enum: [answer] }, ...shown },
    required: Object.keys(shown),
  });
  const note = { type: 'string', title: 'Reason' };
  const [floorsOfA, floorsOfB] = [['A1'], ['B1']].map((floors) => ({
    floor: { ...choice('Floor', floors), type: 'string' },
  }));
  const mark = choice('Mark', ['B25', 'B30'], 'select');
  await open(
    {
      properties: {
        remark: { type: 'text', title: 'Remark' },
        way: choice('Way', ['pump'], 'buttonSwitcher'),
        state: choice('State', ['good', 'bad']),
        rows: { type: 'array', items: { type: 'object', properties: { mark } } },
        building: choice('Building', ['A', 'B']),
      },
      dependencies: {
        state: { oneOf: [when('state', 'good', {}), when('state', 'bad', { note })] },
        building: { oneOf: [when('building', 'A', floorsOfA!), when('building', 'B', floorsOfB!)] },
      },
    },
    { way: 'crane', state: 'fair', rows: [{ mark: 'B15' }, { mark: 'M300' }], building: 'A', floor: 'A0' },
  );
  await expect.element(page.getByRole('button', { name: 'crane', pressed: true })).toBeVisible();
  await expect.element(page.getByRole('radio', { name: 'fair' })).toBeChecked();
  await page.getByRole('button', { name: 'Delete: 1' }).click();
  await field('Remark').fill('dry');
  await save.click();
  const kept = { remark: 'dry', way: 'crane', state: 'fair', rows: [{ mark: 'M300' }] };
  await expect.poll(() => onSubmit.mock.calls).toEqual([[{ ...kept, building: 'A', floor: 'A0' }]]);
  await page.getByRole('radio', { name: 'B', exact: true }).click();
  await save.click();
  await expect.poll(messages).toEqual(['Must be one of the values in the list']);
  await page.getByRole('combobox', { name: 'Floor' }).click();
  await page.getByRole('option', { name: 'B1' }).click();
  await page.getByRole('radio', { name: 'good' }).click();
  await expect.element(page.getByRole('radio', { name: 'fair' })).not.toBeInTheDocument();
  await save.click();
  const corrected = { ...kept, state: 'good', building: 'B', floor: 'B1' };
  await expect.poll(() => onSubmit.mock.calls.at(-1)).toEqual([corrected]);
});
