import { afterEach, expect, test, vi } from 'vitest';
import { cdp, userEvent } from 'vitest/browser';
import { translate } from '~/i18n/translate';
import { BasePaneClass } from './BasePaneClass';
import { dom, type Elements } from './dom';
import type { ScopeChange } from './ScopeWatcher';
import type { WatchedList } from './ScopeWatch';
import { watchScope } from './watchScope';

let place: Elements | undefined;

/** Puts markup on the page and returns its first element. */
function show(markup: string): Elements {
  place = dom.parse(`<div>${markup}</div>`).appendTo(document.body);
  return place.children().first();
}

afterEach(() => {
  place?.remove();
  vi.restoreAllMocks();
});

const at = new Date(2024, 2, 9, 8, 5).getTime();

test.each<[expression: string, values: unknown[], drawn: string[]]>([
  ['css(f, {"true": "on big", "1": "one", "": "none"})', [true, 1, '', 'x'], ['on big', 'one', 'none', '']],
  ['css-class-name(f, ext-)', ['pdf', null, 'a b'], ['ext-pdf', '', 'ext-a ext-b']],
  ['html(f)', ['<b>1</b>', 2, null], ['<b>1</b>', '2', '']],
  [
    'html(f)',
    ['A &amp; B<br/>', '<img src=x>', '<b onclick=x>1', '<base>'],
    ['A &amp; B<br>', '&lt;img src=x&gt;', '&lt;b onclick=x&gt;1', '&lt;base&gt;'],
  ],
  ['escape(f)', ['<b>1</b>', undefined], ['&lt;b&gt;1&lt;/b&gt;', '']],
  ['translate(f)', ['confirm.no', 'Ann'], ['No', 'Ann']],
  ['attr(f, title)', ['a', 0, null], ['title="a"', 'title="0"', '']],
  ['data-attr(f, id)', [7], ['data-id="7"']],
  ['time-processor(f, dd.mm.yyyy)', [at, null], ['09.03.2024', '']],
  // The clocks go forward that night in many places.
  ['time-offset(f, h:m)', [(2 * 60 + 30) * 60_000, 0, null], ['2:30', '0:00', '']],
  [
    'bg-img(f)',
    ['/a (1).png', 'url("/b.png")', ''],
    ['background-image: url("/a%20(1).png")', 'background-image: url("/b.png")', ''],
  ],
  ['border-color(f)', ['red', ''], ['border-color: red', '']],
])('%s', (expression, values, drawn) => {
  vi.spyOn(translate, 'getTranslate').mockImplementation((key) => (key === 'confirm.no' ? 'No' : key));
  const element = show(`<i kv-watch='${expression}'></i>`);
  const scope = { f: values[0] };
  watchScope(element, scope);
  const results = values.map((value) => {
    scope.f = value;
    const { className, innerHTML, style } = element[0]!;
    const attributes = ['title', 'data-id'].flatMap((name) => {
      const text = element.attr(name);
      return text === undefined ? [] : [`${name}="${text}"`];
    });
    return className || innerHTML || style.cssText.replace(/;$/, '') || attributes.join();
  });
  expect(results).toEqual(drawn);
});

test('inputs write back what the user enters, and keep the caret', async () => {
  const element = show(`<form>
    <input class="text" kv-watch="change(text)"><p kv-watch="change(text)"></p>
    <input type="checkbox" kv-watch="change(isDone)">
    <input type="radio" value="a" kv-watch="change(kind)"><input type="radio" value="b" kv-watch="change(kind)">
  </form>`);
  const scope = { text: 'abc', isDone: false, kind: 'a' };
  const heard: unknown[] = [];
  watchScope(element, scope).on('change', ({ path, val }: ScopeChange) => heard.push([path, val]));
  const text = element.find<HTMLInputElement>('.text')[0]!;
  text.focus();
  text.setSelectionRange(1, 1);
  await userEvent.keyboard('X');
  await userEvent.click(element.find('[type=checkbox]')[0]!);
  await userEvent.click(element.find('[value=b]')[0]!);
  expect(scope).toEqual({ text: 'aXbc', isDone: true, kind: 'b' });
  expect(heard).toEqual([
    ['text', 'aXbc'],
    ['isDone', true],
    ['kind', 'b'],
  ]);
  expect(text.selectionStart).toBe(2);
  expect(element.find('p').text()).toBe('aXbc');
  expect(element.find<HTMLInputElement>('[value=a]')[0]!.checked).toBe(false);
});

test('a field of one line keeps the words of several lines apart', () => {
  const element = show('<p><input kv-watch="change(name)"><textarea kv-watch="change(name)"></textarea></p>');
  watchScope(element, { name: 'Tower\r\nNorth' });
  const fields = element.find<HTMLInputElement>('input, textarea').get();
  expect(fields.map(({ value }) => value)).toEqual(['Tower North', 'Tower\nNorth']);
});

test('rows follow their list in place, and items that stay keep their elements', () => {
  const element = show(`<ul kv-watch="repeat(items)"> <li kv-watch="data-attr(id, id)">
    <b kv-watch="escape(name)"></b><i kv-watch="repeat(tags)"><u kv-watch="escape(name)"></u></i>
  </li> </ul>`);
  const item = (name: string, ...tags: string[]) => ({ id: name, name, tags: tags.map((tag) => ({ name: tag })) });
  const [a, b, c] = [item('a', '1', '2'), item('b'), item('c')];
  const scope = { items: [a, b] as WatchedList<typeof a> };
  const other = { items: scope.items };
  watchScope(element, scope);
  const shown = () => element.text().replace(/\s/g, '');
  const [rowA, rowB] = element.children().get();

  const steps: [string, () => void, string][] = [
    ['append', () => scope.items.pushList([c, item('d')]), 'a12bcd'],
    ['cut', () => scope.items.splice(1, 1), 'a12cd'],
    ['insert', () => scope.items.splice(-1, 0, b), 'a12cbd'],
    ['sort', () => scope.items.sort((x, y) => y.name.localeCompare(x.name)), 'dcba12'],
    ['inner list', () => a.tags.push({ name: '3' }), 'dcba123'],
    ['inner field', () => (a.tags[0]!.name = '0'), 'dcba023'],
    ['replace', () => (scope.items = [a, item('e')] as typeof scope.items), 'a023e'],
    ['the former list', () => other.items.push(c), 'a023e'],
    ['clear', () => scope.items.clear(), ''],
  ];
  for (const [name, act, expected] of steps) {
    act();
    expect(shown(), name).toBe(expected);
    if (name === 'sort') expect(element.children().get().slice(2)).toEqual([rowB, rowA]);
    if (name === 'replace') expect(element.children()[0]).toBe(rowA);
  }
  expect(JSON.stringify(a)).toBe('{"id":"a","name":"a","tags":[{"name":"0"},{"name":"2"},{"name":"3"}]}');
});

test('bindings share a scope: one change is told once, and the end of one leaves the other', () => {
  const element = show(
    `<p><i kv-watch='css(kind, {"a": "a", "b": "b"}); escape(task.title)'></i><b kv-watch="escape(task.title)"></b><u kv-watch="escape(late)">as written</u></p>`,
  );
  const scope: { kind: string; task: { title: string }; late?: string } = { kind: 'a', task: { title: 'one' } };
  const [first, second] = [watchScope(element.find('i'), scope), watchScope(element, scope)];
  const heard: string[] = [];
  const listen = (name: string) => (change: ScopeChange<string>) =>
    void heard.push(`${name} ${change.old} ${change.val}`);
  first.on('change', listen('first'));
  second.on('change', listen('second'));
  watchScope('task.title', scope, listen('path'));

  scope.task.title = 'two';
  scope.late = 'too late';
  expect(heard.splice(0)).toEqual(['path one two', 'first one two', 'second one two']);
  expect(element.text()).toBe('twotwoas written');

  first.destroy();
  scope.kind = 'b';
  expect(heard.splice(0)).toEqual(['second a b']);
  second.destroy();
  scope.kind = 'a';
  scope.task.title = 'three';
  expect(heard).toEqual(['path two three']);
  expect(element.text()).toBe('twotwoas written');

  // A new binding removes the classes of the previous one.
  watchScope(element, scope);
  expect(element.find('i')[0]!.className).toBe('a');
  expect(element.text()).toBe('threethreetoo late');
});

test('what cannot be bound is reported, the rest is bound', () => {
  const reported: unknown[] = [];
  for (const output of ['error', 'warn'] as const) {
    vi.spyOn(console, output).mockImplementation((_prefix, text) => void reported.push(text));
  }
  const element = show('<i kv-watch="escape(); nonsense(f); css(f, {); escape(f)"></i>');
  watchScope(element, { f: 'text' });
  expect(element.text()).toBe('text');
  expect(reported).toEqual([
    'not correct expression "escape()"',
    'not correct watcher name: "nonsense"',
    'not correct expression "css(f, {)"',
  ]);
});

const LIST =
  '<ul kv-watch="repeat(items)"><li><b kv-watch="escape(name); attr(name, title)"></b><i kv-watch="escape(note)"></i></li></ul>';

test('one changed field touches one node', () => {
  const items = Array.from({ length: 50 }, (_, id) => ({ name: `item ${id}`, note: '' }));
  watchScope(show(LIST), { items });
  const observer = new MutationObserver(() => {});
  observer.observe(place![0]!, { subtree: true, childList: true, characterData: true, attributes: true });
  items[20]!.note = 'changed';
  items[20]!.note = 'changed';
  const touched = observer.takeRecords().map(({ target }) => target.textContent);
  observer.disconnect();
  expect(touched).toEqual(['changed']);
});

test('a hundred redraws of the same items leave nothing behind', async () => {
  const items = [{ name: 'kept', note: '' }];
  const scope = { items };
  const drawn = Array.from({ length: 100 }, () => {
    const element = show(LIST);
    const watcher = watchScope(element, scope);
    watcher.on('change', () => {});
    scope.items = [...items];
    const rows = element.children().get();
    watcher.destroy();
    place?.remove();
    return rows.map((row) => new WeakRef(row));
  });
  place = undefined;
  await cdp().send('HeapProfiler.collectGarbage');
  expect(drawn.flat().filter((row) => row.deref())).toEqual([]);
  expect(items[0]!.name).toBe('kept');
});

test('a widget binds its scope anew with each content and never clears a field by accident', () => {
  class Title extends BasePaneClass<{ title: string; count?: number }> {
    declare changes: string[];
    override defineScope() {
      this.changes = [];
      return { title: 'none' };
    }
    onChange(change: string) {
      this.changes.push(change);
    }
  }
  const title = new Title();
  title.init({ scopeDefaults: { title: 'first' }, onChange: 'called', destroy: 1, unknown: 2 } as never);
  title.setScope({ count: 1 });
  const element = show('<p><b kv-watch="escape(title)"></b><i kv-watch="escape(count)"></i></p>');
  for (const name of ['early', 'late']) {
    title.prepareContent(element);
    title.onScopeFieldChanged(
      'title',
      (val: string, old: string) => void title.changes.push(`${name}: ${old}, ${val}`),
    );
  }
  title.setInScope({ title: 'second', count: undefined });
  title.setInScope({ title: null as never });
  expect(element.text()).toBe('second1');
  expect(title.changes).toEqual(['called', 'late: first, second']);
  title.destroy();
  expect(element[0]!.isConnected).toBe(false);
});
