import { readdirSync, readFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import { cssTokens } from '../src/components/theme/cssTokens.ts';

// The real module needs a browser, and no token depends on it.
vi.mock('../src/components/theme/isWebkitBrowserPrefix.ts', () => ({ isWebkitBrowserPrefix: true }));

/** The files that define the tokens. */
const SOURCES = /^components\/theme\/|^vocabulary\/TaskStateColors\.ts$/;
/** What the drawing engines paint on a canvas, and how they stack their canvases, is independent of the theme. */
const INKS = [
  /^(drawing-core|viewer|cafm-viewer|screens\/documents\/markup)\/.*\.ts$/,
  /^drawing-core\/(annotations|engine|editor)\//,
  /^viewer\/color-picker\//,
  // Masks: only their shape is used.
  /^(drawing-core\/tools\/toolIcons|viewer\/tasks\/taskToolIcons)\.css$/,
];

/** What is forbidden, and what to write in CSS and in a component instead. */
const RAW_VALUES: readonly [raw: RegExp, instead: string][] = [
  [/(?<![&\w])#([\da-f]{3,4}|[\da-f]{6}|[\da-f]{8})(?![\w-])/i, 'var(--accent), or a palette path'],
  [/\b(rgba?|hsla?|oklch)\(/, 'var(--divider), or a palette path'],
  [
    /(color|background|border|outline|fill|stroke)[\w-]*[:=]([^;,]*\s)?['"]?(white|black|gr[ae]y|red|green|blue|yellow|orange)['";\s]/i,
    'var(--white), or a palette path',
  ],
  [/z-?index['"]?[:=,]\s*[{'"]?-?\d/i, 'var(--layer-…), or Z_INDEX_CONST'],
  [/font-?family['"]?[:=](?!\s*['"]?(inherit|var\())|\bfont:(?!\s*['"]?(inherit|var\())/i, 'the inherited font'],
  [/font-size:\s*[\d.]+px/, 'var(--font-…)'],
  [/\b(padding|margin|gap)[a-z-]*:[^;,'"]*(?<![\d.-])(8|16|24|32)px/, 'var(--space-…)'],
];

const withoutComments = (code: string) =>
  code.replaceAll(/\/\*[^]*?\*\/|(?<=^|\s)\/\/.*/gm, (comment) => comment.replaceAll(/./g, ''));

const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .map((path) => path.replaceAll('\\', '/'))
  .filter((path) => /\.(css|html|tsx?)$/.test(path) && !/\.test(ing)?\.tsx?$/.test(path))
  .map((path) => ({ path, code: withoutComments(readFileSync(`src/${path}`, 'utf8')) }));

test('tokens.css holds the values of the theme; `npm run tokens` writes it', async () => {
  const lines = Object.entries(cssTokens).map(([name, value]) => `  --${name}: ${value};`);
  const css = ['/* Written by `npm run tokens` from cssTokens.ts. Do not edit. */', ':root {', ...lines, '}', ''];
  await expect(css.join('\n')).toMatchFileSnapshot('../src/components/theme/tokens.css');
});

test('colours, layers, type and spacing come from the tokens', () => {
  const found = files
    .filter(({ path }) => ![SOURCES, ...INKS].some((exempt) => exempt.test(path)))
    .flatMap(({ path, code }) =>
      code
        .split('\n')
        .flatMap((line, index) =>
          RAW_VALUES.filter(([raw]) => raw.test(line)).map(([, instead]) => `src/${path}:${index + 1}: use ${instead}`),
        ),
    );
  expect(found).toEqual([]);
});

test('every CSS variable that is read is defined somewhere', () => {
  const namesIn = (code: string, pattern: RegExp) => [...code.matchAll(pattern)].map(([, name]) => name);
  const defined = new Set(files.flatMap(({ code }) => namesIn(code, /(--[\w-]+)[:'"]/g)));
  // `npm run tokens` writes a new token to tokens.css only after the files have been read.
  for (const name of Object.keys(cssTokens)) defined.add(`--${name}`);
  const unknown = files.flatMap(({ path, code }) =>
    namesIn(code, /var\((--[\w-]+)[,)]/g)
      .filter((name) => !defined.has(name))
      .map((name) => `src/${path}: ${name}`),
  );
  expect(unknown).toEqual([]);
});
