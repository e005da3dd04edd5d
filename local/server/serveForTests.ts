import { afterAll } from 'vitest';
import { serveApi, type RunningServer } from './http/serveApi.ts';

/** A server for the tests of one file, which ends with them. */
export async function serveForTests(): Promise<RunningServer> {
  const server = await serveApi();
  afterAll(() => server.close());
  return server;
}
