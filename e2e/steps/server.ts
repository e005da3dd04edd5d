import type { TestProject } from 'vitest/node';
import { startServer } from '../../local/server/main.ts';
import { buildApp } from '../../tools/buildApp.mjs';

declare module 'vitest' {
  interface ProvidedContext {
    /** Where the built app and its server answer. */
    url: string;
  }
}

export async function setup(project: TestProject): Promise<() => Promise<void>> {
  const server = await startServer({ built: await buildApp() });
  project.provide('url', server.url);
  return () => server.close();
}
