import { afterEach, expect, test, vi } from 'vitest';
import type { Words } from '~/i18n/Words';
import { treeOf } from '~/i18n/treeOf';
import { buildWords } from '~/kernel/text/buildWords';
import { registerTemplates } from '~/page-framework/dom/registerTemplates';
import { TemplaterClass } from '~/page-framework/dom/Templater';
import { parseWatch } from '~/page-framework/dom/parseWatch';
import { TemplateIndex } from './TemplateIndex';

const files = import.meta.glob<Record<string, Words>>('../i18n/words/**/*.ts', { eager: true });
const words = Object.values(files).flatMap((file) =>
  Object.values(file).map((section) => buildWords(treeOf(section, 'en'))),
);
const known = Object.assign({}, ...words) as Record<string, string>;
const templater = new TemplaterClass(() => known);
registerTemplates(TemplateIndex, templater);

afterEach(() => vi.restoreAllMocks());

/** This organisation's form of the task page still names blocks of a page that is gone. */
const FORMER_PAGE = 'orgs/o-tz/edit-task-v2/main-content trying to get not defined template';

/** A misspelt name would otherwise show nothing, and nobody would hear of it. */
test('every template finds its includes, its words and its watchers', () => {
  const problems: string[] = [];
  let name = '';
  for (const output of ['error', 'warn'] as const) {
    vi.spyOn(console, output).mockImplementation(
      (_prefix, ...values) => void problems.push([name, ...values].join(' ')),
    );
  }
  for (const path of Object.keys(TemplateIndex)) {
    name = path.slice(2, -'.html'.length);
    const text = templater.translate(templater.get(name)!);
    // What callers fill has no dot in its name.
    for (const [key] of text.matchAll(/\{\{[\w-]+\.[^{}]*\}\}/g)) problems.push(`${name} ${key}`);
    for (const [, , attribute] of text.matchAll(/kv-watch=(["'])(.*?)\1/g)) {
      const pieces = attribute!.split(';').filter((piece) => piece.trim());
      if (parseWatch(attribute!).length !== pieces.length) problems.push(`${name} ${attribute}`);
      if (pieces.findIndex((piece) => piece.trim().startsWith('repeat')) > 0) problems.push(`${name} repeats too late`);
    }
  }
  expect(problems.filter((problem) => !problem.startsWith(FORMER_PAGE))).toEqual([]);
});
