import { readdirSync } from 'node:fs';
import { findChromium, installChromium } from './chromium.mjs';
import { installPackages } from './installPackages.mjs';

installPackages();
installChromium();
const { build, preview, runnerImport } = await import('vite');
const { chromium } = await import('playwright-core');

const OUTPUT = 'node_modules/.cache/bench';
const COLUMNS = [56, 12, 12, 8];

const row = (...cells) => cells.map((cell, index) => (index ? cell.padStart(COLUMNS[index]) : cell.padEnd(COLUMNS[0])));

function print({ name, unit, figure, baseline, baselineFigure, limit, maxRatio }) {
  const inUnit = (value) => `${value < 10 ? value.toFixed(2) : Math.round(value)} ${unit}`;
  const cells = row(name, inUnit(figure), inUnit(baselineFigure), (figure / baselineFigure).toFixed(2));
  const judge = (value, most, its) => (most ? `; ${value < most ? 'under' : 'OVER'} its limit of ${most} ${its}` : '');
  const verdict = judge(figure, limit, unit) + judge(figure / baselineFigure, maxRatio, 'times');
  console.log(`${cells.join('')}  ${baseline}${verdict}`);
}

/** Measures the code bundled and minified, as users get it. */
async function runInBrowser(files) {
  const input = Object.fromEntries([...files, 'measure.ts'].map((file) => [file.slice(0, -3), `bench/${file}`]));
  await build({
    logLevel: 'warn',
    build: {
      outDir: OUTPUT,
      emptyOutDir: true,
      copyPublicDir: false,
      rolldownOptions: { input, preserveEntrySignatures: 'strict', output: { entryFileNames: '[name].js' } },
    },
  });
  const server = await preview({ build: { outDir: OUTPUT }, logLevel: 'warn' });
  // The memory benchmarks call `gc()` and need exact heap sizes.
  const args = ['--js-flags=--expose-gc', '--enable-precise-memory-info'];
  const browser = await chromium.launch({ executablePath: findChromium(), args });
  for (const file of files) {
    // In the page of the file before, each collection of garbage would also go through what that has left.
    const page = await browser.newPage();
    await page.goto(`${server.resolvedUrls.local[0]}measure.js`);
    const figures = await page.evaluate(
      async (name) => {
        const [{ measure }, benches] = await Promise.all([import('/measure.js'), import(`/${name}.js`)]);
        const measured = [];
        for (const bench of Object.values(benches).flat()) measured.push(await measure(bench));
        return measured;
      },
      file.slice(0, -3),
    );
    figures.forEach(print);
    await page.close();
  }
}

async function runHere(files) {
  // Otherwise the pages of one file go on working, and slow the next.
  const browsers = [];
  const launch = chromium.launch.bind(chromium);
  chromium.launch = async (options) => {
    const browser = await launch(options);
    browsers.push(browser);
    return browser;
  };
  const load = async (file) => (await runnerImport(`./bench/${file}`, { resolve: { tsconfigPaths: true } })).module;
  const { measure } = await load('measure.ts');
  for (const file of files) {
    for (const bench of Object.values(await load(file))) print(await measure(bench));
    for (const browser of browsers.splice(0)) await browser.close();
  }
}

// An argument picks the files that have it in their name.
const files = readdirSync('bench', { recursive: true }).filter(
  (file) => file.endsWith('.bench.ts') && file.includes(process.argv[2] ?? ''),
);
const isForNode = (file) => file.endsWith('.node.bench.ts');
console.log(`\n${row('median', 'here', 'baseline', 'ratio').join('')}`);
await runInBrowser(files.filter((file) => !isForNode(file)));
await runHere(files.filter(isForNode));
process.exit();
