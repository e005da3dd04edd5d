import type { Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { createAdaptorServer } from '@hono/node-server';
import { Hono } from 'hono';
import { acceptSockets } from './acceptSockets.ts';
import type { Env } from '../Env.ts';
import { makeApi } from './makeApi.ts';
import { Spaces } from '../state/Spaces.ts';

export interface RunningServer {
  url: string;
  port: number;
  close(): Promise<void>;
}

interface Options {
  /** 0 takes any free port. */
  port?: number;
  /** The folder in which the data outlives the process; without it everything is kept in memory. */
  data?: string;
}

/** The app itself: its one page, which each space has, and the files that the page loads. */
export interface Pages {
  shell: Hono<Env>;
  files: Hono<Env>;
  close?: () => Promise<void>;
}

/** Answers the app's requests and sockets on one port; the app's own pages come from `makePages`. */
export async function serveApi(
  { port = 0, data }: Options = {},
  makePages?: (server: Server) => Promise<Pages>,
): Promise<RunningServer> {
  const spaces = new Spaces(data);
  const app = new Hono<Env>();
  const server = createAdaptorServer({ fetch: app.fetch }) as Server;
  // A busy process would close an idle connection on which the next request has just arrived.
  server.keepAliveTimeout = 0;
  acceptSockets(server, spaces);
  const pages = await makePages?.(server);
  if (pages) app.route('/', pages.shell);
  app.route('/', makeApi(spaces));
  if (pages) app.route('/', pages.files);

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
      await pages?.close?.();
      server.closeAllConnections();
      await new Promise((resolve) => server.close(resolve));
    },
  };
}
