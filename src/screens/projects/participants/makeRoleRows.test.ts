import { expect, test } from 'vitest';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { Organization } from '~/entities/organization/Organization';
import { User } from '~/entities/user/User';
import { makeRoleRows, type RoleSources } from './makeRoleRows';

const organizations = EntityMapper.toDomainEntities(Organization, [
  { id: 'o1', name: 'Heat & Air' },
  { id: 'o2', name: 'Concrete', archivedDate: 1 },
]);
const users = EntityMapper.toDomainEntities(User, [
  { id: 'ann', name: 'Ann', organizationId: 'o2', phone: '+7 1' },
  { id: 'bob', name: '<b>', organizationId: 'o1', position: 'A & B' },
  { id: 'cat', name: 'Cat', organizationId: 'o1' },
  { id: 'dan', email: 'dan@site', archivedDate: 1 },
  { id: 'eve', name: 'Eve', organizationId: 'gone' },
]);
const sources: RoleSources = {
  users,
  ownIds: new Set(['ann', 'bob', 'dan', 'eve']),
  organizations: new Map(organizations.map((each) => [each.id, each])),
  isCorporate: true,
  isExpanded: (id) => id !== 'o1',
  avatarOf: () => '',
  phonePrefix: 'telprompt:',
  appointedText: 'above',
};
const namesOf = (changes: Partial<RoleSources>) =>
  makeRoleRows({ ...sources, ...changes }).map(({ escapedName }) => escapedName);

test.each<[string, boolean, string[]]>([
  [
    'below their organisations, first those who are appointed above the project',
    true,
    ['dan@site', 'Eve', 'Heat &amp; Air (above)', 'Cat (above)', '&lt;b&gt;', 'Concrete', 'Ann'],
  ],
  ['in one list, the archived ones last', false, ['Cat (above)', '&lt;b&gt;', 'Ann', 'Eve', 'dan@site']],
])('people stand %s', (_, isCorporate, names) => {
  expect(namesOf({ isCorporate })).toEqual(names);
});

test('a folded organisation folds its people, and only who holds the role here can lose it', () => {
  const rows = makeRoleRows(sources);
  const idsWhere = (field: keyof (typeof rows)[0]) => rows.filter((row) => row[field]).map(({ id }) => id);
  expect(rows.filter(({ expanded }) => !expanded).map(({ id }) => id)).toEqual(['o1', 'cat', 'bob']);
  expect([idsWhere('isReadonly'), idsWhere('isTopAssign'), idsWhere('isDeleted')]).toEqual([
    ['cat'],
    ['o1', 'cat'],
    ['dan', 'o2'],
  ]);
  expect(rows.at(-1)).toMatchObject({ isPhoneExist: true, phoneLink: 'telprompt:+7 1', isOrgExist: true });
});
