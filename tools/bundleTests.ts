import { readFileSync, readdirSync } from 'node:fs';
import { resolve } from 'node:path';
import { build, type Plugin, type Rolldown } from 'vite';
import { buildConstants } from './buildConstants.ts';

/** Where the browser finds the files of the bundle. */
const PLACE = '/bundled-tests/';

const TYPES: Record<string, string> = { js: 'text/javascript', svg: 'image/svg+xml', wasm: 'application/wasm' };

/** A module that the tests replace, or whose source they read, has to stay a module of its own. */
const NEEDS_MODULES = /vi\.(mock|hoisted)\(|import\.meta\.glob|\?raw/;

const TEST = /.*\/(src\/.*\.test\.tsx?)(\?|$)/;

const nameOf = (file: string) => file.replace(/\.tsx?$/, '').replaceAll('/', '.');

/** Styles are put on the page by the module that imports them, as they are without a bundle. */
const styleModules: Plugin = {
  name: 'style-modules',
  enforce: 'pre',
  async resolveId(source, importer) {
    if (!source.endsWith('.css')) return;
    return `\0${(await this.resolve(source, importer, { skipSelf: true }))!.id}.js`;
  },
  load(id) {
    if (!id.startsWith('\0') || !id.endsWith('.css.js')) return;
    return `import text from ${JSON.stringify(`${id.slice(1, -3)}?inline`)};
      document.head.append(Object.assign(document.createElement('style'), { textContent: text }));`;
  },
};

async function bundle(): Promise<Map<string, Rolldown.OutputChunk | Rolldown.OutputAsset>> {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .map((file) => `src/${file}`)
    .filter((file) => /\.test\.tsx?$/.test(file) && !NEEDS_MODULES.test(readFileSync(file, 'utf8')));
  const result = await build({
    configFile: false,
    logLevel: 'error',
    base: PLACE,
    publicDir: false,
    define: buildConstants(false),
    resolve: { tsconfigPaths: true },
    plugins: [styleModules],
    build: {
      write: false,
      target: 'esnext',
      modulePreload: false,
      sourcemap: 'hidden',
      rolldownOptions: {
        input: Object.fromEntries(files.map((file) => [nameOf(file), file])),
        external: /^vitest/,
        output: {
          entryFileNames: '[name].js',
          chunkFileNames: '[name].js',
          paths: (id) => PLACE + id,
          sourcemapPathTransform: (source) => resolve('dist', source),
          // A test runs only the modules that it needs, in their order, although one file holds all.
          strictExecutionOrder: true,
          minify: { compress: false, mangle: { toplevel: true, keepNames: true }, codegen: { removeWhitespace: true } },
          codeSplitting: {
            groups: [
              { name: 'packages', test: /node_modules/, priority: 1 },
              { name: 'app', test: (id) => !/\.test\.tsx?$/.test(id) },
            ],
          },
        },
      },
    },
  });
  return new Map((result as Rolldown.RolldownOutput).output.map((file) => [file.fileName, file]));
}

let files: ReturnType<typeof bundle> | undefined;

/** Bundles when the first test is asked for. If that fails, all tests run from their sources, and the one at fault shows why. */
const find = async (name: string) => (await (files ??= bundle().catch(() => new Map()))).get(name);

/**
 * Every unit test file gets a page of its own, which loads hundreds of modules. A run of all tests puts them into a few files, which the
 * browser keeps compiled. With `BUNDLE_TESTS=1`, a run of some tests does so, too.
 */
export function bundleTests(): Plugin {
  // It is there in any case: with another list of plugins, Vite prepares the packages anew, in the folder that running tests use.
  const plugin: Plugin = { name: 'bundle-tests', enforce: 'pre' };
  if (!process.env.BUNDLE_TESTS) return plugin;
  return {
    ...plugin,
    config: () => ({ server: { preTransformRequests: false } }),
    configureServer({ middlewares, environments }) {
      middlewares.use(async (request, response, next) => {
        const [path] = request.url!.split('?');
        const file = path!.startsWith(PLACE) && (await find(path!.slice(PLACE.length)));
        if (!file) return next();
        // Vitest looks here for the source lines of an error's trace.
        const module = environments.client.moduleGraph.getModuleById(path!);
        if (module && file.type === 'chunk') module.transformResult = file;
        response.setHeader('Content-Type', TYPES[path!.split('.').at(-1)!] ?? 'application/octet-stream');
        response.setHeader('Cache-Control', 'max-age=3600');
        response.end(file.type === 'chunk' ? file.code : file.source);
      });
    },
    resolveId(id, importer) {
      if (id.startsWith(PLACE)) return id;
      // A bundled test names the other files by "./" and ".js", as no source does.
      if (importer && TEST.test(importer) && /^\.\/.*\.js$/.test(id)) return PLACE + id.slice(2);
    },
    async load(id) {
      if (id.startsWith(PLACE)) return `export * from '${id.slice(PLACE.length)}'`;
      const file = id.match(TEST)?.[1];
      const built = file && (await find(`${nameOf(file)}.js`));
      if (built && built.type === 'chunk') return { code: built.code, map: built.map };
    },
  };
}
