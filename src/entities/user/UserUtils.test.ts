import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AppConfig } from '~/kernel/config/AppConfig';
import { CurrentUser } from '~/server/session/CurrentUser';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { User } from './User';
import { UserCollection } from './UserCollection';
import { UserMapper } from './UserMapper';
import { UserUtils } from './UserUtils';

beforeEach(() => {
  vi.spyOn(CurrentUser, 'getUserId').mockReturnValue('ann');
  const users = [
    { id: 'ann', name: 'Ann', avatar: 'a/b' },
    { id: 'ben', name: 'Ben & <b>' },
    { id: 'nameless', name: '', email: 'cat@site.example' },
  ];
  UserCollection.addUsers(EntityMapper.toDomainEntities(User, users));
});
afterEach(() => {
  vi.restoreAllMocks();
  UserCollection.cleanUsers();
});

test.each<[string | null, () => string]>([
  ['ann', UserUtils.getTranslationIAm],
  ['ben', () => 'Ben &amp; &lt;b&gt;'],
  ['nameless', () => 'cat@site.example'],
  ['unknown', () => ''],
  [null, () => ''],
])('the name of %s', (id, name) => {
  expect(UserUtils.getUserDisplayName(id)).toBe(name());
});

test('the address of a picture', () => {
  const { storageUrl } = AppConfig.server;
  expect(UserUtils.getDefaultAvatarPath('ann')).toBe(`${storageUrl}/a/b/100`);
  expect(UserUtils.getFullAvatarPath('/x/', 400)).toBe(`${storageUrl}/x/400`);
  expect(UserUtils.getDefaultAvatarPath('ben')).toBe('');
});

test('rows with the same name can be told apart, also those of one person with two accounts', () => {
  const users = EntityMapper.toDomainEntities(User, [
    { id: 'a', name: 'Ivan Petrov', email: 'ivan@site.example', organization: 'Monolith' },
    { id: 'b', name: 'Ivan Petrov', email: 'petrov@home.example', organization: 'Monolith' },
    { id: 'c', name: 'Ivan Petrov', email: 'petrov@roof.example', organization: 'Roofers' },
    { id: 'd', name: 'Olga Belova', email: 'olga@site.example', organization: 'Monolith' },
    { id: 'e', name: 'Olga Belova', email: 'olga@home.example', organization: 'Monolith', archivedDate: 5 },
  ]);
  UserCollection.addUsers(users);
  const [chosen] = UserMapper.toSelectionViewDto([users[1]!]);
  expect([...UserMapper.toSelectionViewDto(users.slice(0, 4)), chosen].map((row) => row?.organization)).toEqual([
    'ivan@site.example, Monolith',
    'petrov@home.example, Monolith',
    ...['Roofers', 'Monolith'],
    'petrov@home.example, Monolith',
  ]);
});
