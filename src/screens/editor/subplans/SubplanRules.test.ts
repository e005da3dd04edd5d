import { expect, test } from 'vitest';
import { findSubplanError } from './SubplanRules';

/** "site>house" places the sheet "house" on the sheet "site". */
const relationsOf = (text: string) =>
  text.split(' ').map((pair) => {
    const [genSheetId, subSheetId] = pair.split('>');
    return { genSheetId, subSheetId };
  });

test.each([
  ['a sheet that is placed nowhere', 'floor', undefined],
  ['a sheet that is placed on another general sheet only', 'parking', undefined],
  ['the open sheet itself', 'house', 'circularSubplan'],
  ['the sheet on which the open one is placed', 'site', 'isGenplanToTarget'],
  ['a sheet further above', 'town', 'circularSubplan'],
  ['a sheet that is placed already', 'section', 'lowerLevelAdd'],
  ['a sheet further below', 'flat', 'lowerLevelAdd'],
])('%s', (_, chosen, error) => {
  const relations = relationsOf('town>site site>house site>parking house>section section>flat flat>section');
  expect(findSubplanError(chosen, 'house', relations)).toBe(error && `subplans.error.${error}`);
});
