import { serveStatic } from '@hono/node-server/serve-static';
import { Hono } from 'hono';
import type { Env } from '../../Env.ts';
import { makeInspections } from '../../sample/inspections.ts';
import { Topic } from '../../Topic.ts';

/** The organisation's instructional films. */
const videos = new Hono<Env>().get(
  '/*',
  serveStatic({ root: 'local/server/sample', rewriteRequestPath: (path) => path.replace(/^\/s\/[^/]+/, '') }),
);

export const inspection = new Topic({
  open: { '/videos': videos },
  sample: (isBusy) => ({ items: makeInspections(isBusy) }),
});
