import { beforeAll, expect, test } from 'vitest';
import { EntityMapper } from '~/data/core/entity/EntityMapper';
import type { ServerEvent } from '~/data/sync/ServerEvent';
import { User } from '~/entities/user/User';
import { UserCollection } from '~/entities/user/UserCollection';
import { speakInTests } from '~/i18n/speakInTests.testing';
import { ActivityMapper } from './ActivityMapper';

const CATEGORIES = new Map([
  ['c1', 'Plaster & paint'],
  ['c2', 'Floors'],
]);

beforeAll(() => {
  speakInTests('en');
  UserCollection.addUsers([EntityMapper.toDomainEntity(User, { id: 'ann', name: 'Ann <Lee>' })]);
});

/** The values as the server sends them: texts bare, all else as JSON text. */
const eventOf = (eventType: string, objectType: string, fields: Record<string, string> = {}) =>
  ({
    id: 'e1',
    eventType,
    objectType,
    objectId: 'x1',
    createDate: new Date(2024, 0, 5, 9, 7).getTime(),
    initiator: 'ann',
    changes: Object.entries(fields).map(([field, value]) => ({ field, value })),
  }) as ServerEvent;

const DAY = String(new Date(2024, 1, 29).getTime());

test.each([
  ['a date', 'UPDATE', 'task', { dueDate: DAY }, 'Update due date', ['Due date: 29 February 2024']],
  ['a cleared date', 'UPDATE', 'task', { dueDate: 'null' }, 'Cleared due date', []],
  ['an emptied text', 'UPDATE', 'task', { title: '' }, 'Cleared name', []],
  ['a text that looks like a number', 'UPDATE', 'task', { code: '1.10' }, 'Update number', ['Number: 1.10']],
  [
    'a text in lines',
    'UPDATE',
    'task',
    { proposal: ' sand\n  it ' },
    'Update proposed remedy',
    ['Proposed remedy: sand it'],
  ],
  [
    'people, one unknown',
    'UPDATE',
    'task',
    { mailingList: '["ann","bob"]' },
    'Update observers',
    ['Observers: Ann <Lee>, Unknown user'],
  ],
  ['nobody', 'UPDATE', 'task', { assignUsers: '[]' }, 'Cleared contractor', []],
  ['nobody, in words', 'UPDATE', 'task', { assignUser: 'not_assign' }, 'Cleared contractor', []],
  [
    'categories',
    'UPDATE',
    'task',
    { categoryIds: '["c1", "c2"]' },
    'Update categories',
    ['Categories: Plaster & paint, Floors'],
  ],
  ['an unreadable category', 'UPDATE', 'task', { categoryIds: '["c3"]' }, 'Update categories', ['Categories: c3']],
  ['a mark set', 'UPDATE', 'task', { important: 'true' }, 'Update importance mark', []],
  ['a mark taken off', 'UPDATE', 'task', { important: 'false' }, 'Cleared importance mark', []],
  [
    'a state with its date',
    'UPDATE',
    'task',
    { state: 'verified', completeDate: DAY, color: '#5dae4b' },
    'Update several fields',
    ['State: Verified', 'Verified on: 29 February 2024'],
  ],
  [
    'a template',
    'UPDATE',
    'task',
    { docTitle: 'Cracks', docNumber: 'A 14', docDescription: 'Long' },
    'Update template',
    ['Template: A 14'],
  ],
  [
    'a template without a number',
    'UPDATE',
    'task',
    { docTitle: 'Cracks', docDescription: 'Long' },
    'Update template',
    ['Template: Cracks'],
  ],
  [
    'a new task',
    'CREATE',
    'task',
    { title: 'Crack', description: '', dueDate: 'null', code: '7' },
    'Create issue',
    ['Name: Crack', 'Number: 7'],
  ],
  ['a new file', 'CREATE', 'attachment', { originalName: 'a.png' }, 'Add file', []],
  ['an archived comment', 'ARCHIVE', 'comment', {}, 'Remove comment', []],
])('%s', (_, eventType, objectType, fields, text, shown) => {
  const entry = ActivityMapper.parseEvent(eventOf(eventType, objectType, fields), CATEGORIES)!;
  expect(entry).toMatchObject({ text, date: '05 jan 2024 in 9:07', user: { name: 'Ann <Lee>' } });
  // Only what can be opened shows its changes.
  expect(entry.expandable ? entry.changes.map(({ field, value }) => `${field}: ${value}`) : []).toEqual(shown);
});

test.each([
  ['of a plan', eventOf('UPDATE', 'plan', { name: 'A' })],
  ['that changes nothing the user knows', eventOf('UPDATE', 'task', { lastModifiedDate: DAY })],
])('an event %s has no entry', (_, event) => {
  expect(ActivityMapper.parseEvent(event)).toBeUndefined();
});
