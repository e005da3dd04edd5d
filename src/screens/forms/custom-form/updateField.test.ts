import { expect, test } from 'vitest';
import type { FormData } from './clearEmptyFields';
import type { FieldPath } from './findErrors';
import { updateField } from './updateField';

const add = (links: unknown) => [...((links as number[] | undefined) ?? []), 1];

test.each<[string, FormData, FieldPath, FormData]>([
  ['in a group that is not there yet', { a: 1 }, ['group', 'links'], { a: 1, group: { links: [1] } }],
  [
    'in a row of a table',
    { rows: [{ links: [0] }, { links: [5] }] },
    ['rows', 1, 'links'],
    { rows: [{ links: [0] }, { links: [5, 1] }] },
  ],
  ['in a row that somebody has removed', { rows: [{ links: [0] }] }, ['rows', 1, 'links'], { rows: [{ links: [0] }] }],
  ['in a table that somebody has removed', {}, ['rows', 1, 'links'], {}],
])('a field updates its value %s', (_, data, path, expected) => {
  expect(updateField(data, { path, update: add })).toEqual(expected);
});
