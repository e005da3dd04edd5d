import { readFile } from 'node:fs/promises';
import type { Server } from 'node:http';
import { serveStatic } from '@hono/node-server/serve-static';
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response';
import { Hono } from 'hono';
import { compress } from 'hono/compress';
import { createServer } from 'vite';
import type { Env } from './Env.ts';
import { keepInMemory } from './state/keepInMemory.ts';
import { lag } from './http/lag.ts';
import { serveApi, type Pages, type RunningServer } from './http/serveApi.ts';

export { accounts } from './sample/accounts.ts';

export interface ServerOptions {
  /** 0 takes any free port. */
  port?: number;
  /** The folder in which the data outlives the process; without it everything is kept in memory. */
  data?: string;
  /** Serves the built app in this folder instead of the sources. */
  built?: string;
  /** Puts the simulated phone on every page; without it only on pages opened with "?phone". */
  phone?: boolean;
}

/** Serves the app and everything that it asks for, from one address. */
export function startServer({ port, data, built, phone }: ServerOptions = {}): Promise<RunningServer> {
  return serveApi({ port, data }, built ? () => builtPages(built, phone) : (server) => sourcePages(server, phone));
}

async function builtPages(folder: string, phone?: boolean): Promise<Pages> {
  const html = await readFile(`${folder}/index.html`, 'utf8');
  return {
    shell: makeShell(phone, async (withPhone) => addScripts(html, withPhone && '/phone.js', '/gallery.js')),
    files: new Hono<Env>().use(
      (_, next) => lag().then(next),
      keepInMemory(),
      compress(),
      serveStatic({
        root: folder,
        // Their names are the same in each build. A kept one would start the former app beside the new one.
        // The others are named by their contents.
        onFound: (_, c) => {
          c.header('Cache-Control', c.req.path.startsWith('/assets/') ? 'max-age=31536000, immutable' : 'no-cache');
        },
      }),
    ),
  };
}

async function sourcePages(server: Server, phone?: boolean): Promise<Pages> {
  const vite = await createServer({ appType: 'custom', server: { middlewareMode: true, ws: { server } } });
  const shell = makeShell(phone, async (withPhone, url) => {
    const html = await readFile('index.html', 'utf8');
    return vite.transformIndexHtml(
      url,
      addScripts(html, withPhone && '/local/phone/main.ts', '/local/gallery/main.ts'),
    );
  });
  const files = new Hono<Env>().all('*', (c) => {
    vite.middlewares(c.env.incoming!, c.env.outgoing!);
    return RESPONSE_ALREADY_SENT;
  });
  return { shell, files, close: () => vite.close() };
}

/** The app's one page, at the address of each space. */
function makeShell(phone = false, html: (withPhone: boolean, url: string) => Promise<string>): Hono<Env> {
  return new Hono<Env>()
    .get('/', (c) => c.redirect('/s/main/'))
    .get('/s/:space', (c) => c.redirect(`/s/${encodeURIComponent(c.req.param('space'))}/`))
    .get('/s/:space/', async (c) => {
      const page = await html(phone || c.req.query('phone') !== undefined, c.req.url);
      return c.html(page, 200, { 'Cache-Control': 'no-store' });
    });
}

/** The phone has to be there before the app's modules look for it; the gallery comes after them. */
function addScripts(html: string, phone: string | false, gallery: string): string {
  const script = (source: string) => `<script type="module" src="${source}"></script>`;
  const withPhone = phone ? html.replace('<script type="module"', `${script(phone)}$&`) : html;
  return withPhone.replace('</body>', `${script(gallery)}</body>`);
}
