import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AppConfig } from '~/kernel/config/AppConfig';
import { CurrentUser } from '~/server/session/CurrentUser';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { User } from './User';
import { UserCollection } from './UserCollection';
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
