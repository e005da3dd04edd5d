import type { RJSFSchema } from '@rjsf/utils';
import { beforeAll, expect, onTestFinished, test } from 'vitest';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { translate } from '~/i18n/translate';
import { hookEvaluator } from '~/data/hooks/HookEvaluator';
import { clearEmptyFields } from './clearEmptyFields';
import { ADDED_KEYS } from './FIELD_TYPES';
import { findErrors } from './findErrors';
import { getEntered } from './getEntered';

beforeAll(() => {
  speakInTests('ru');
  return hookEvaluator.start();
});

const text = (keywords: RJSFSchema): RJSFSchema => ({
  type: 'object',
  properties: { a: { type: 'string', ...keywords } },
});
const when = (key: string, answer: string, shown: object, required: string[] = []) => ({
  properties: { [key]: { enum: [answer] }, ...shown },
  required,
});
/** Whether there are cracks, then whether they are wide, then their width. */
const cracks = {
  properties: { cracks: {} },
  dependencies: {
    cracks: { oneOf: [when('cracks', 'yes', { wide: {} }), when('cracks', 'no', {})] },
    wide: { oneOf: [when('wide', 'yes', { width: {} }, ['width']), when('wide', 'no', {})] },
  },
} as RJSFSchema;
const email: RJSFSchema = { properties: { email: ADDED_KEYS.email!, mail: ADDED_KEYS.email! } };

test.each<[RJSFSchema, unknown, Record<string, string>]>([
  [text({ maxLength: 1 }), { a: 'abc' }, { '.a': 'Должно быть не длиннее, чем 1 символ' }],
  [text({ maxLength: 2 }), { a: 'abc' }, { '.a': 'Должно быть не длиннее, чем 2 символа' }],
  [text({ minLength: 5 }), { a: 'abc' }, { '.a': 'Должно быть не короче, чем 5 символов' }],
  [text({ minLength: 21 }), { a: 'abc' }, { '.a': 'Должно быть не короче, чем 21 символ' }],
  [{ properties: { a: { minimum: 3 } } }, { a: 1 }, { '.a': 'Должно быть >= 3' }],
  [email, { email: 'no' }, { '.email': 'Ошибка формата email' }],
  [email, { mail: 'no' }, { '.mail': `Должно соответствовать образцу "${ADDED_KEYS.email!.pattern}"` }],
  [
    { properties: { a: { type: 'array', uniqueItems: true } } },
    { a: [5, 7, 8, 7] },
    { '.a': 'Не должно иметь повторяющихся элементов (элементы 3 и 1 идентичны)' },
  ],
  [
    { dependencies: { a: ['b'], c: { required: ['d'] }, e: 'f' } } as object,
    { a: 1, c: 1, e: 1 },
    Object.fromEntries(['.b', '.d', '.f'].map((name) => [name, 'Поле обязательно для заполнения'])),
  ],
  [cracks, { cracks: 'yes', wide: 'yes' }, { '.width': 'Поле обязательно для заполнения' }],
  // A rule has hidden the second question, and its answer is kept.
  [cracks, { cracks: 'no', wide: 'yes' }, {}],
  [
    { properties: { a: { items: [{}, {}], additionalItems: false } } },
    { a: [1, 2, 3] },
    { '.a': 'Должно иметь не более, чем 2 элемента' },
  ],
  [text({}), { a: {} }, { '.a': 'Должно быть текстом' }],
  // What was a number field once, and options that are no texts.
  [text({}), { a: 7 }, {}],
  [text({ enum: [1, 2] }), { a: 2 }, {}],
  [text({ enum: [1, 2] }), { a: 3 }, { '.a': 'Должно быть равен одному из значений из списка' }],
  [text({ enum: [1, 2], disabled: true }), { a: 3 }, {}],
  [
    { properties: { a: { disabled: true, items: text({ oneOf: [{ const: 'yes' }] }) } } } as RJSFSchema,
    { a: [{ a: 'no' }] },
    {},
  ],
  [
    {
      properties: { a: { enum: ['yes', 'no'], disabled: true } },
      dependencies: { a: { oneOf: [when('a', 'yes', { b: {} }, ['b']), when('a', 'no', {})] } },
    } as RJSFSchema,
    { a: 'perhaps' },
    {},
  ],
  // An added row that is still empty.
  [
    { properties: { a: { type: 'array', items: { type: 'string' } } } },
    { a: ['x', null] },
    { '.a.1': 'Поле обязательно для заполнения' },
  ],
])('%j with %j', (schema, data, messages) => {
  const found = findErrors(schema, data).map(({ property, message }) => [property, message]);
  expect(Object.fromEntries(found)).toEqual(messages);
});

test('an English reader is told in English', () => {
  translate.setLang('en');
  onTestFinished(() => translate.setLang('ru'));
  const schema = { properties: { a: { maxLength: 1 }, b: { type: ['number', 'null'] }, c: { minItems: 2 } } };
  expect(findErrors(schema as RJSFSchema, { a: 'ab', b: 'x', c: [] }).map(({ message }) => message)).toEqual([
    'Must have at most 1 character',
    'Must be a number or null',
    'Must have at least 2 items',
  ]);
});

const DATA = {
  chosen: ['removed', 'a', null],
  picked: ['removed', 1],
  added: ['removed', 'a'],
  size: '12,5',
  text: '',
  zero: 0,
  no: false,
  list: [],
  rows: ['a', ''],
  ticks: [true, null],
  group: { left: null, kept: 1 },
  empty: { a: '' },
};

test('empty values are reported to nobody, and count as missing', () => {
  expect(clearEmptyFields(DATA)).toEqual({
    chosen: DATA.chosen,
    picked: DATA.picked,
    added: DATA.added,
    size: DATA.size,
    zero: 0,
    no: false,
    rows: ['a', null],
    ticks: [true, null],
    group: { kept: 1 },
  });
  const chosen: RJSFSchema = { uniqueItems: true, items: { enum: ['a', 'b'] } };
  const picked: RJSFSchema = { uniqueItems: true, items: { type: 'string', oneOf: [{ enum: [1] }] } };
  const empty: RJSFSchema = { properties: { a: {} } };
  const schema: RJSFSchema = {
    properties: {
      empty,
      rows: { items: {} },
      ticks: { items: { type: 'boolean' } },
      chosen,
      picked,
      size: { type: 'number' },
    },
    dependencies: { size: { properties: { added: chosen } } },
  };
  expect(getEntered(DATA, schema)).toEqual({
    // What has no check box any more cannot be corrected.
    chosen: ['a'],
    picked: [1],
    added: ['a'],
    // It was a text field once.
    size: 12.5,
    zero: 0,
    no: false,
    rows: ['a', null],
    // An added check box that nobody has touched shows "no".
    ticks: [true, false],
    group: { left: null, kept: 1 },
    // A group is there as long as the form shows it.
    empty: {},
  });
});
