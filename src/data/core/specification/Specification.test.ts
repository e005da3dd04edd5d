import { expect, test } from 'vitest';
import { FieldSpecification } from './FieldSpecification';
import { Operators } from './Operators';
import { BeginGroupSpecification, EmptyAndSpecification } from './queryTokens';
import type { Specification } from './Specification';
import { SpecificationBuilder } from './SpecificationBuilder';
import { SpecificationUtils } from './SpecificationUtils';

const field = (name: string) => new SpecificationBuilder().field(name);
const later = (name: string, value: unknown) => new FieldSpecification(name, Operators.GT, value);

const wall = { id: 'a', title: 'Wall A.B', state: 'opened', dueDate: 5, ancestry: '/p1:PROJECT' };
const roof = {
  id: 'b',
  title: 'Roof axb',
  maker: 'ООО «Щётк»\u00A0 1–2',
  state: 'verified',
  dueDate: null,
  archivedDate: 7,
};

test.each<[string, Specification, string]>([
  ['no condition', new SpecificationBuilder().asOrSpecification(), 'ab'],
  ['equal', SpecificationUtils.findById('a'), 'a'],
  ['an absent date is not before another', field('dueDate').lte(9).asSpecification(), 'a'],
  ['nor after it', later('dueDate', -1), 'a'],
  ['any of a list', field('state').hasAnyOf(['verified', 'completed']).asSpecification(), 'b'],
  [
    'any of a set',
    field('state')
      .hasAnyOf(new Set(['opened']))
      .asSpecification(),
    'a',
  ],
  ['any of nothing', field('state').hasAnyOf([]).asSpecification(), ''],
  ['the beginning of a text, not of an absent one', field('ancestry').startWith('').asSpecification(), 'a'],
  ['a part of a text in either case', field('title').contains('OOF').asSpecification(), 'b'],
  [
    'a text with special characters',
    SpecificationUtils.createObjectSearchSpecification(['ancestry', 'title'], 'a.b'),
    'a',
  ],
  ['a text with other characters than typed', field('maker').regExp('"щетк" 1-2').asSpecification(), 'b'],
  ['a text whose letters look like the typed ones', field('title').regExp('аХВ').asSpecification(), 'b'],
  ['an empty field', SpecificationUtils.findNotArchived(), 'a'],
  ['all of several', field('title').contains('a').field('state').equals('verified').asSpecification(), 'b'],
  ['one of several', field('id').equals('a').field('state').equals('verified').asOrSpecification(), 'ab'],
  [
    'tokens are for the database',
    field('id').equals('a').addSpecification(EmptyAndSpecification()).asSpecification(),
    '',
  ],
])('in memory: %s', (_, specification, ids) => {
  const find = () => SpecificationUtils.getSatisfiedItems(specification, [wall, roof]).map(({ id }) => id);
  expect(find().join('')).toBe(ids);
  // A search expression remembers its place.
  expect(find().join('')).toBe(ids);
});

test('the conditions that must hold in any case leave memory, in their order', () => {
  const alternatives = field('a').equals(1).field('b').equals(2).asOrSpecification();
  const nested = field('state')
    .hasAnyOf(new Set(['opened']))
    .addSpecification(alternatives)
    .field('c')
    .equals(3);
  const specification = field('dueDate')
    .lte(0)
    .addSpecification(nested.asSpecification())
    .addSpecification(BeginGroupSpecification())
    .field('title')
    .regExp('wall')
    .addSpecification(SpecificationUtils.findNotArchived())
    .asSpecification();

  const params = SpecificationUtils.extractParamsFromSpecification(specification);
  expect(params.map(({ fieldName, operator, value }) => [fieldName, operator, value])).toEqual([
    ['dueDate', 'lte', 0],
    ['state', 'in', ['opened']],
    ['c', 'eq', 3],
    ['', 'beginGroup', ''],
    ['title', null, /w[аa]ll/gi],
  ]);
  expect(SpecificationUtils.extractParamsFromSpecification(alternatives)).toEqual([]);
});

test.each([
  ['gte', 0, true, { 'f.gte': 0 }, null, { f: { gte: 0 } }],
  ['eq', false, false, { 'f.eq': false }, { f: false }, { f: { eq: false } }],
  ['in', [], false, { 'f.in': [] }, { f: [] }, { f: { in: [] } }],
  ['eq', '', false, { 'f.eq': '' }, null, { f: { eq: '' } }],
])('as parameters: %s %j', (type, value, isFilter, filter, plain, json) => {
  const operator = Object.values(Operators).find((one) => one.type === type)!;
  const param = new FieldSpecification('f', operator, value).getParams();
  expect(param.isFilterOperator()).toBe(isFilter);
  expect([param.toFilterQueryParam(), param.toQueryParam(), param.toFilterJSONParam()]).toEqual([filter, plain, json]);
});

test('a read for none of no values needs no request', () => {
  const none = field('id').hasAnyOf([]);
  expect(SpecificationUtils.isUnsatisfiable(none.field('state').equals('opened').asSpecification())).toBe(true);
  expect(SpecificationUtils.isUnsatisfiable(none.asOrSpecification())).toBe(false);
  expect(SpecificationUtils.isUnsatisfiable(field('id').hasAnyOf(['a']).asSpecification())).toBe(false);
});
