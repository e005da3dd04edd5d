import { createElement, memo } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { dom } from '~/page-framework/dom/dom';
import type { WatchedList } from '~/page-framework/dom/ScopeWatch';
import { watchScope } from '~/page-framework/dom/watchScope';
import type { Bench } from '../Bench.ts';

const ROWS = 2000;
const ADDED = 50;

interface Item {
  id: string;
  name: string;
  note: string;
  state: string;
  count: number;
  icon: string;
  isArchived: boolean;
  user: string;
}

const TEMPLATE = `<div kv-watch="repeat(items)">
  <div class="def-item" kv-watch='data-attr(id, id); css(isArchived, {"true": "def-entity-deleted"})'>
    <i kv-watch="css-class-name(icon)"></i>
    <div><b kv-watch="escape(name)"></b><p kv-watch="escape(note)"></p></div>
    <span kv-watch='css(state, {"opened": "group-opened", "completed": "group-completed"}); escape(count)'></span>
    <u kv-watch="escape(user)"></u>
  </div>
</div>`;

const makeItem = (index: number): Item => ({
  id: `id-${index}`,
  name: `Section ${index}, sheet ${index % 31}`,
  note: `${index % 12} tasks on this sheet`,
  state: index % 3 ? 'opened' : 'completed',
  count: index % 12,
  icon: 'x-icon-folder',
  isArchived: index % 50 === 0,
  user: 'Anna Petrova',
});
const makeItems = (from: number, count: number) => Array.from({ length: count }, (_, index) => makeItem(from + index));

function drawBound() {
  const scope = { items: makeItems(0, ROWS) as WatchedList<Item> };
  const element = dom.parse(TEMPLATE).appendTo(document.body);
  const watcher = watchScope(element, scope);
  const end = () => {
    watcher.destroy();
    element.remove();
  };
  return { scope, end };
}

const Row = memo(({ item }: { item: Item }) =>
  createElement(
    'div',
    { className: item.isArchived ? 'def-item def-entity-deleted' : 'def-item', 'data-id': item.id },
    createElement('i', { className: item.icon }),
    createElement('div', {}, createElement('b', {}, item.name), createElement('p', {}, item.note)),
    createElement('span', { className: `group-${item.state}` }, item.count),
    createElement('u', {}, item.user),
  ),
);

const List = ({ items }: { items: readonly Item[] }) => items.map((item) => createElement(Row, { key: item.id, item }));

function drawReact() {
  const element = document.body.appendChild(document.createElement('div'));
  const root = createRoot(element);
  const scope = {
    items: [] as Item[],
    set(items: Item[]) {
      scope.items = items;
      flushSync(() => root.render(createElement(List, { items })));
    },
  };
  scope.set(makeItems(0, ROWS));
  const end = () => {
    root.unmount();
    element.remove();
  };
  return { scope, end };
}

export const draw: Bench = {
  name: `older list: ${ROWS} rows with 8 bindings drawn`,
  maxRatio: 1,
  run() {
    const { end } = drawBound();
    end();
  },
  baseline: {
    name: 'the same in React',
    run() {
      const { end } = drawReact();
      end();
    },
  },
};

const bound = drawBound().scope;
const react = drawReact().scope;
let turn = 0;

export const change: Bench = {
  name: 'older list: one field of one row changed, 100 times',
  maxRatio: 1,
  run() {
    for (let count = 0; count < 100; count++) bound.items[count * 7]!.name = `Turn ${turn++}`;
  },
  baseline: {
    name: 'the same in React, rows memoised',
    run() {
      for (let count = 0; count < 100; count++) {
        react.set(react.items.with(count * 7, { ...react.items[count * 7]!, name: `Turn ${turn++}` }));
      }
    },
  },
};

export const append: Bench = {
  name: `older list: ${ADDED} rows appended`,
  maxRatio: 1,
  run() {
    bound.items.pushList(makeItems(bound.items.length, ADDED));
    bound.items.splice(ROWS);
  },
  baseline: {
    name: 'the same in React',
    run() {
      react.set([...react.items, ...makeItems(react.items.length, ADDED)]);
      react.set(react.items.slice(0, ROWS));
    },
  },
};
