import { expect, onTestFinished, test } from 'vitest';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import { User } from '~/entities/user/User';
import { UserCollection } from '~/entities/user/UserCollection';
import { describeForms } from './describeForms';

test('two people who check one place on the same day find their own forms', () => {
  speakInTests('en');
  const people = ['Ann', 'Ben'].map((name) => ({ id: name, name }));
  UserCollection.addUsers(EntityMapper.toDomainEntities(User, people));
  onTestFinished(() => UserCollection.cleanUsers());
  const begin = (title: string, owner: string, day: number, hour: number) => ({
    title,
    owner,
    createdDate: new Date(2026, 11, day, hour, 5).getTime(),
  });
  const forms = [
    begin('Floor 5', 'Ben', 31, 20),
    begin('Floor 5', 'Ann', 31, 8),
    begin('Roof', 'Ann', 31, 8),
    begin('Floor 5', 'Ann', 30, 8),
  ];
  expect(forms.map(describeForms(forms))).toEqual([
    '31 December 2026, 20:05, Ben',
    '31 December 2026, 8:05, Ann',
    '31 December 2026',
    '30 December 2026',
  ]);
});
