import { expect, test } from 'vitest';
import { ParentRelations } from './ParentRelations';

test.each([
  ['plan', 'annotation attachment bimObject comment favorite sheet sheetRelation task'],
  ['category', 'category'],
  ['comment', ''],
  ['unknown', ''],
])('below %s lie: %s', (type, descendants) => {
  expect(ParentRelations.getDescendantTypes(type).sort().join(' ')).toBe(descendants);
});
