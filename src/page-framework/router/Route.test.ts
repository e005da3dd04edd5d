import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { RouteCommanderEvents } from '~/vocabulary/events/pages/RouteCommanderEvents';
import { RouteEvents } from '~/vocabulary/events/pages/RouteEvents';
import { makeTestPages } from '../pages/testPages.testing';
import type { RouteClass } from './Route';

let app: ReturnType<typeof makeTestPages>;

beforeEach(() => {
  vi.useFakeTimers();
  app = makeTestPages();
  vi.advanceTimersByTime(20);
});

afterEach(() => {
  app.end();
  vi.useRealTimers();
});

type Write = (route: RouteClass, commander: typeof app.commander) => void;

test.each<[string, string, Write]>([
  ['/q/k=v', '/p', (route) => route.pushByField(0, 'p')],
  ['/q/k=v', '/p/n=1', (route) => route.pushByField({ 0: 'p' }, 'n=1')],
  ['/p/k=v', '/p', (route) => route.pushArgs('')],
  ['/a/b/k=v', '/a/b/n=1', (route) => route.pushArgs('n=1')],
  ['/p/a=1/k=1', '/p/a=1/k=2', (_, commander) => commander.setKey('k', 2)],
  ['/p/a=1/bare', '/p/a=2/bare/n=3', (_, commander) => commander.setKey({ n: 3, a: 2 })],
  ['/p/a=1/k=1/a=2', '/p/k=1', (_, commander) => commander.removeKey('a')],
])('a write leads from %s to %s', (address, expected, write) => {
  app.route.pushState(address);
  write(app.route, app.commander);
  expect(app.route.location()).toBe(expected);
});

test('arguments begin at the first "=", and a bare one has no value', () => {
  const { route, commander } = app;
  // A mail program has changed the second one.
  route.pushState('/a/p/k=v=w/x/y%3D1');
  expect([route.getFieldValueByIndex(0), route.getSubKeys()]).toEqual(['p', ['k=v=w', 'x', 'y=1']]);
  expect([commander.getKey('k'), commander.getKey('x'), commander.isExist('x')]).toEqual(['v', undefined, true]);
});

test.each(['.', ').', '%20', '%C2%BB,', '?utm_source=mail', '&gt;', ''])(
  'a link that was copied with "%s" behind it names its item',
  (end) => {
    const id = '7ffe53b8fb1e1eeea3a3bb68';
    app.route.pushState(`/edit-task/task-id=${id}${end}`);
    expect(app.commander.getKey('task-id')).toBe(id);
  },
);

test('arguments are reported as removed, set and changed, and anew for another page', () => {
  const { route, bus, addPage } = app;
  ['a', 'b'].forEach((id) => addPage({ id }));
  const heard: string[] = [];
  for (const [name, event] of Object.entries(RouteCommanderEvents)) {
    bus.on(event, ({ alias, keys }) => void heard.push(`${name} ${alias} ${JSON.stringify(keys)}`));
  }
  route.pushState('/a/pj=1/st=1');
  route.pushState('/a/st=2/pl=1');
  route.pushState('/a/pl=1/st=2');
  route.pushState('/b/pl=1');
  expect(heard).toEqual([
    'onSets a {"pj":"1","st":"1"}',
    'onRemoved a {"pj":true}',
    'onSets a {"pl":"1"}',
    'onChanged a {"st":"2"}',
    'onRemoved a {"pl":true,"st":true}',
    'onSets b {"pl":"1"}',
  ]);
});

test('whoever hears of a change may write the next address; the older change then ends', () => {
  const { route, bus } = app;
  const heard: string[] = [];
  const calls: string[] = [];
  route.addMainField('tab', {
    index: 1,
    onSet: () => {
      route.pushState('/x/p/k=2');
      route.pushState('/x/p/k=3');
    },
    onArgsChanged: (args) => void calls.push(args.join()),
  });
  bus.on(RouteEvents.changed, (address) => void heard.push(address));
  route.pushState('/x/p/k=1');
  route.pushState('/x/p/k=3');
  expect([heard, calls]).toEqual([
    ['/x/p/k=2', '/x/p/k=3'],
    ['k=2', 'k=3'],
  ]);
});

test('replaced arguments are read at once, raise no event and add no step to the history', () => {
  const { route, commander, bus } = app;
  route.pushState('/a/p/k=1');
  const position = route.position();
  const heard = vi.fn();
  bus.on([RouteEvents.changed, RouteCommanderEvents.onSets], heard);
  route.replaceArgs('k=1/n=2');
  expect([route.location(), commander.getKey('n'), route.position()]).toEqual(['/a/p/k=1/n=2', '2', position]);
  expect(heard).not.toHaveBeenCalled();
});

test('a link that is followed again is heard again, though its argument was taken out of the address meanwhile', () => {
  const { route } = app;
  const heard: string[] = [];
  route.addMainField('tab', { index: 1, onArgsChanged: (args) => void heard.push(args.join()) });
  route.pushState('/a/p');
  route.pushState('/a/p/item=1');
  route.replaceArgs('');
  route.pushState('/a/p/item=1');
  expect(heard).toEqual(['item=1', 'item=1']);
});
