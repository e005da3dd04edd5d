import { readFile } from 'node:fs/promises';
import type { Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { createAdaptorServer } from '@hono/node-server';
import { serveStatic } from '@hono/node-server/serve-static';
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response';
import { Hono } from 'hono';
import { createServer } from 'vite';
import { acceptSockets } from './acceptSockets.ts';
import type { Env } from './Env.ts';
import { makeApi } from './makeApi.ts';
import { Spaces } from './Spaces.ts';

export { accounts } from './sample/accounts.ts';

export interface ServerOptions {
  /** 0 takes any free port. */
  port?: number;
  /** The folder in which the data outlives the process; without it everything is kept in memory. */
  data?: string;
  /** Serves the built app instead of its sources. */
  built?: boolean;
  /** Puts the simulated phone on every page; without it only on pages opened with "?phone". */
  phone?: boolean;
}

export interface RunningServer {
  url: string;
  port: number;
  close(): Promise<void>;
}

/** Serves the app and everything that it asks for, from one address. */
export async function startServer({ port = 0, data, built, phone }: ServerOptions = {}): Promise<RunningServer> {
  const spaces = new Spaces(data);
  const app = new Hono<Env>();
  const server = createAdaptorServer({ fetch: app.fetch }) as Server;
  acceptSockets(server, spaces);

  const pages = built ? builtPages() : await sourcePages(server);
  app
    .get('/', (c) => c.redirect('/s/main/'))
    .get('/env.js', (c) => c.body('window._env_ = {};', 200, { 'Content-Type': 'text/javascript' }))
    .get('/s/:space', (c) => c.redirect(`/s/${c.req.param('space')}/`))
    .get('/s/:space/', async (c) =>
      c.html(await pages.html(c.req.url, phone || c.req.query('phone') !== undefined), 200, {
        'Cache-Control': 'no-store',
      }),
    )
    .route('/', makeApi(spaces))
    .route('/', pages.files);

  // Other machines can only reach it when HOST says so.
  const host = process.env.HOST || 'localhost';
  await new Promise<void>((resolve, reject) => {
    server.once('error', reject).listen(port, host, resolve);
  });
  const { port: taken } = server.address() as AddressInfo;
  return {
    url: `http://${host}:${taken}`,
    port: taken,
    async close() {
      spaces.close();
      await pages.close();
      server.closeAllConnections();
      await new Promise((resolve) => server.close(resolve));
    },
  };
}

interface Pages {
  html(url: string, withPhone: boolean): Promise<string>;
  files: Hono<Env>;
  close(): Promise<void>;
}

function builtPages(): Pages {
  return {
    html: async (_url, withPhone) => addPhone(await readFile('dist/index.html', 'utf8'), withPhone, '/phone.js'),
    files: new Hono<Env>().use(serveStatic({ root: 'dist' })),
    close: async () => {},
  };
}

async function sourcePages(server: Server): Promise<Pages> {
  const vite = await createServer({ appType: 'custom', server: { middlewareMode: true, ws: { server } } });
  return {
    html: async (url, withPhone) =>
      vite.transformIndexHtml(url, addPhone(await readFile('index.html', 'utf8'), withPhone, '/local/phone/main.ts')),
    files: new Hono<Env>().all('*', (c) => {
      vite.middlewares(c.env.incoming!, c.env.outgoing!);
      return RESPONSE_ALREADY_SENT;
    }),
    close: () => vite.close(),
  };
}

/** The phone has to be there before the app's modules look for it. */
function addPhone(html: string, withPhone: boolean, script: string): string {
  return withPhone ? html.replace('<script type="module"', `<script type="module" src="${script}"></script>$&`) : html;
}
