import { expect, test } from 'vitest';
import { FIELD_TYPES, UI_ENTRIES } from './FIELD_TYPES';
import { findErrors } from './findErrors';
import type { FormScheme, SchemeField } from './FormScheme';
import { getParsedSchema } from './getParsedSchema';

const colours = { 'ui:field': 'dictionary' };
const parse = (scheme: FormScheme) =>
  getParsedSchema(scheme, { schemaTypes: FIELD_TYPES, uiEntries: { ...UI_ENTRIES, colours } });

const oneOf = [{ const: 1 }, { const: 2 }];

test.each<[string, SchemeField, schema?: object, ui?: object]>([
  ['a hidden field', { type: 'text', hidden: true }, undefined, { 'ui:widget': 'hidden' }],
  ['a date', { type: 'date', title: 'Due' }, { type: 'number', title: 'Due' }, { 'ui:widget': 'date' }],
  ['a check box', { type: 'checkbox' }, { type: 'boolean' }],
  ['a choice of numbers', { type: 'select', oneOf }, { type: 'number', oneOf }, { 'ui:widget': 'select' }],
  [
    'several choices, one of them disabled',
    { type: 'checkboxes', items: { enum: ['a', 'b'], enumNames: ['A', 'B'], enumDisabled: ['b'] } },
    { type: 'array', uniqueItems: true, items: { type: 'string', enum: ['a', 'b'] } },
    {
      'ui:widget': 'checkboxes',
      'ui:enumDisabled': ['b'],
      items: { 'ui:widget': 'text', 'ui:enumNames': ['A', 'B'], 'ui:label': false },
    },
  ],
  [
    'a list of dates',
    { type: 'array', items: { type: 'date' } },
    { type: 'array', items: { type: 'number' } },
    { items: { 'ui:widget': 'date', 'ui:label': false } },
  ],
  [
    'buttons write texts',
    { type: 'buttonSwitcher', enum: [1] },
    { type: 'string', enum: ['1'] },
    UI_ENTRIES.buttonSwitcher,
  ],
  [
    'a disabled dictionary field',
    { type: 'dictionary', dictionaryName: 'colours', disabled: true },
    { type: 'array' },
    { ...colours, 'ui:disabled': true },
  ],
  ['a dictionary that the server does not know', { type: 'dictionary', dictionaryName: 'gone' }],
  [
    'a group',
    { type: 'object', title: 'Place', required: ['floor'], properties: { floor: { type: 'number' } } },
    { type: 'object', title: 'Place', required: ['floor'], depth: 1, properties: { floor: { type: 'number' } } },
    { floor: { 'ui:widget': 'text' } },
  ],
])('%s', (_, field, schema, ui) => {
  const { parsedSchema, parsedUiSchema } = parse({ properties: { field } });
  expect(parsedSchema.properties).toMatchObject(schema ? { field: schema } : {});
  expect(Object.keys(parsedSchema.properties!)).toEqual(schema ? ['field'] : []);
  expect(parsedUiSchema).toEqual(ui ? { field: ui } : {});
});

test('what is required can be filled in', () => {
  const properties = { a: { type: 'text' }, b: { $ref: '#' }, c: null } as never;
  expect(parse({ properties, required: ['a', 'b', 'c'] }).parsedSchema.required).toEqual(['a']);
});

test('a rule about a schema that is elsewhere refuses nothing', () => {
  const gone = { $ref: '#/definitions/gone' };
  const field = { type: 'text', not: gone, oneOf: [gone, gone], if: gone, then: { minLength: 9 } } as SchemeField;
  const dependencies = { field: { oneOf: [gone, {}] } };
  expect(findErrors(parse({ properties: { field }, dependencies }).parsedSchema, { field: 'a' })).toEqual([]);
});

test.each([
  [['b'], ['b', '*']],
  [
    ['b', 'a'],
    ['b', 'a'],
  ],
  // The renderer fails for a field that is not in the order, even if the order names as many.
  [
    ['b', 'gone'],
    ['b', 'gone', '*'],
  ],
])('the order %j becomes %j', (order, shown) => {
  const scheme = { order, properties: { a: { type: 'text' }, b: { type: 'text' } } };
  expect(parse(scheme).parsedUiSchema['ui:order']).toEqual(shown);
});
