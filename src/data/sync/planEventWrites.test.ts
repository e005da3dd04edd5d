import { expect, test } from 'vitest';
import type { EventType } from '~/vocabulary/EventType';
import { planEventWrites } from './planEventWrites';

const event = (eventType: EventType, context: string, id: string, data: object = {}) => ({
  id: 'e',
  eventType,
  context,
  data: { id, type: context, ...data },
});

test.each([
  [
    'later changes win, whatever lies between them',
    [
      event('CREATE', 'task', 'a', { title: '1', state: 'opened' }),
      event('UPDATE', 'task', 'b', { title: '2' }),
      event('UPDATE', 'task', 'a', { title: '3' }),
    ],
    ['task a 3 opened', 'task b 2'],
    [],
  ],
  [
    'a removal outlives the changes before it, and is undone by a restoration or a new creation',
    [
      event('UPDATE', 'task', 'a', { title: '1' }),
      event('DELETE', 'task', 'a'),
      event('ARCHIVE', 'task', 'b'),
      event('RESTORE', 'task', 'b', { ancestry: '/p:PROJECT' }),
      event('DELETE', 'task', 'c'),
      event('CREATE', 'task', 'c', { title: '2' }),
    ],
    ['task a 1', 'task c 2', '-task a'],
    ['task id b', ...['comment', 'attachment', 'favorite'].map((type) => `${type} parent /p:PROJECT/b:TASK`)],
  ],
  [
    'restored items are loaded together; a tree by its own path',
    ['a', 'b'].flatMap((id) => [
      event('RESTORE', 'task', id, { ancestry: '/' }),
      event('RESTORE', 'category', id, { ancestry: '/' }),
    ]),
    [],
    [
      'task id a,b',
      ...['comment', 'attachment', 'favorite'].map((type) => `${type} parent /a:TASK,/b:TASK`),
      'category id a,b',
      'category path /a:CATEGORY,/b:CATEGORY',
    ],
  ],
  [
    'an import names only its top item, and not all of it',
    [event('IMPORT', 'category', 'a', { ancestry: '/', title: 'Walls' })],
    ['category a Walls'],
    ['category id a', 'category path /a:CATEGORY'],
  ],
  [
    'a copied work brings its plans, and their places on the general plan',
    [event('COPY', 'project', 'original', { ancestry: '/copy:PROJECT' })],
    [],
    ['project', 'folder', 'plan', 'sheet', 'sheetRelation'].map((type) => `${type} path /copy:PROJECT`),
  ],
  [
    'an archived user keeps his row',
    [event('ARCHIVE', 'user', 'u', { title: 'left' }), event('DELETE', 'user', 'v')],
    ['user u left', '-user v'],
    [],
  ],
])('%s', (_, events, writes, loads) => {
  const plan = planEventWrites(events, (type) => type === 'user');
  const planned = [...plan.types].flatMap(([type, { changed, removed }]) => [
    ...[...changed.values()].map(({ id, title, state }) => [type, id, title, state].filter(Boolean).join(' ')),
    ...[...removed.keys()].map((id) => `-${type} ${id}`),
  ]);
  expect(planned).toEqual(writes);
  expect(plan.loads.map(({ type, by, values }) => `${type} ${by} ${[...values].join()}`)).toEqual(loads);
});
