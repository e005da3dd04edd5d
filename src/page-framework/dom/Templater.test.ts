/*
 * Checks how templates expand their includes, take arguments, are overridden by substitutes and
 * are translated. Before each test a new `TemplaterClass` gets the same small set of templates,
 * and what goes to the console as an error or warning is gathered in `problems`, so a test can
 * state exactly what is reported. The last test works on the shared `Templater` instead, since
 * `ObjectTemplate` draws from it.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { AppConfig } from '~/kernel/config/AppConfig';
import { substituteTemplates } from './substituteTemplates';
import { ObjectTemplate } from './ObjectTemplate';
import { Templater, TemplaterClass } from './Templater';

const WORDS = { '{{title}}': 'Tasks' };

let templater: TemplaterClass;
let problems: unknown[][];

beforeEach(() => {
  problems = [];
  for (const output of ['error', 'warn'] as const) {
    vi.spyOn(console, output).mockImplementation((_prefix, ...values) => void problems.push(values));
  }
  // With its own word list the instance does not depend on the loaded translations. `get` leaves
  // "{{title}}" standing, as only `translate` reads these words.
  templater = new TemplaterClass(() => WORDS);
  // Filling "{{inside}}" in `frame` leaves "{{include(row)}}", an include that exists only once
  // the arguments are in. In `torn` the include ends at the first "}}", inside the JSON, so the
  // JSON cannot be parsed and ")}}" remains as text.
  templater.set({
    row: '<b class="{{kind}}">{{title}}</b>',
    'panes/list': '{{include(row, {"kind": "big"})}}{{INCLUDE(row)}}{{include(row)}}',
    page: '<p>{{include(panes/list)}}</p>',
    given: '{{include(frame, {"inside": "include(row)"})}}',
    frame: '[{{{{inside}}}}]',
    loop: 'a{{include(knot)}}',
    knot: 'b{{include(loop)}}',
    torn: '{{include(row, {"kind": {"a": "b"}})}}',
    split: '{{include(\nrow)}}',
  });
});

afterEach(() => vi.restoreAllMocks());

test.each<[string, string, string, string[]]>([
  [
    'fills the arguments of includes, then those of the caller',
    'page',
    '<p><b class="big">{{title}}</b><b class="small">{{title}}</b><b class="small">{{title}}</b></p>',
    [],
  ],
  ['expands an include that came as an argument', 'given', '[<b class="small">{{title}}</b>]', []],
  ['ends a circle', 'loop', 'a', ['Recursive detected! Trying include `{{include(loop)}}` in `/loop` view']],
  [
    'does without arguments that cannot be read',
    'torn',
    '<b class="small">{{title}}</b>)}}',
    ['trying to parse not correct template include() constiables'],
  ],
  ['leaves an include over two lines alone', 'split', '{{include(\nrow)}}', []],
])('%s', (_, name, expected, reported) => {
  // The caller's arguments are filled last, so the first row of `page` already has "big" and only
  // the other two become "small". In the circle, `knot` expands to nothing at all, so its "b" is
  // lost too.
  expect(templater.get(name, { '{{kind}}': 'small' })).toBe(expected);
  expect(problems.map(([text]) => text)).toEqual(reported);
});

test('what no word and no argument fills stays', () => {
  expect(templater.translate(templater.get('row')!)).toBe('<b class="{{kind}}">Tasks</b>');
});

test('the first text of a name stays, and an unknown name is reported each time', () => {
  templater.set('row', 'other');
  expect(templater.get('row')).toContain('<b');
  // `process` stays silent about an unknown name. Only the two `get` calls report it, and both do,
  // because a failed compilation stores nothing.
  expect([templater.process('nowhere'), templater.get('nowhere'), templater.get('nowhere')]).toEqual(
    Array.from({ length: 3 }),
  );
  expect(problems).toEqual([
    ['template "row" already defined'],
    ['trying to get not defined template', 'nowhere'],
    ['trying to get not defined template', 'nowhere'],
  ]);
});

test('a substitute reaches every template around it, and gives way to the next set', () => {
  const changes: string[][] = [];
  templater.onChanged((names) => void changes.push([...names].sort()));
  // Compiling records who includes whom. Without this first use, the substitute for "row" could
  // not be traced up to "page".
  templater.get('page');
  // An include inside a substitute is itself substituted, whatever the order of the keys.
  templater.setSubstitute({ 'panes/list': '({{include(row)}})', row: 'new row' });
  expect(templater.get('page')).toBe('<p>(new row)</p>');
  templater.setSubstitute({ row: 'new row' });
  expect(templater.get('page')).toBe('<p>new rownew rownew row</p>');
  // Setting equal texts again calls no listener, so four calls give three entries in `changes`.
  templater.setSubstitute({ row: 'new row' });
  templater.setSubstitute();
  expect(templater.get('page')).toContain('<b class="big">');
  expect(changes).toEqual([
    ['page', 'panes/list', 'row'],
    ['page', 'panes/list'],
    ['page', 'panes/list', 'row'],
  ]);
});

test('a configuration draws the same however often it is applied, also for a name that only it fills', () => {
  const { scheme } = AppConfig;
  // `AppConfig` is shared, so its scheme is put back even if an expectation fails.
  onTestFinished(() => void (AppConfig.scheme = scheme));
  templater.set({ 'own/list': '({{include(row)}} {{include(note)}})', 'own/row': 'own row', 'own/note': 'own note' });
  AppConfig.scheme = { tpl: { 'panes/list': 'own/list', row: 'own/row', note: 'own/note' } };
  for (let applied = 0; applied < 2; applied++) {
    substituteTemplates(templater);
    expect(templater.get('page')).toBe('<p>(own row own note)</p>');
  }
  expect(problems).toEqual([]);
});

test('one template is drawn for each object of a list', () => {
  // `beforeEach` does not renew this shared instance, and a name's first text is kept, so the name
  // must not be used by another test here.
  Templater.set('object-row', '<b>{{id}}</b>');
  const draw = (...ids: number[]) =>
    ObjectTemplate.parse(
      'object-row',
      ids.map((id) => ({ id })),
    );
  expect([draw(1, 2), draw()]).toEqual(['<b>1</b>\n<b>2</b>\n', '']);
});
