import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response';
import { Hono } from 'hono';
import { createMiddleware } from 'hono/factory';
import { allTopics } from '../allTopics.ts';
import { mainTypes, platformTypes, type EntityType } from '../entityTypes.ts';
import type { Env } from '../Env.ts';
import type { Server } from '../state/EventFeed.ts';
import { faultRoutes } from './faultRoutes.ts';
import { Refusal } from './Refusal.ts';
import { refuse } from './refuse.ts';
import { resource } from './resource.ts';
import { Rights } from '../Rights.ts';
import type { Spaces } from '../state/Spaces.ts';
import { withFaults } from './withFaults.ts';

/**
 * The routes below "/s/<space>/". The first route that answers wins, so a topic can replace single requests of the
 * common resource that serves the types in `entityTypes`.
 */
export function makeApi(spaces: Spaces): Hono<Env> {
  const behindLogin = (server: 'main' | 'platform' | 'older') =>
    new Hono<Env>().use(loggedIn).route('/', topicRoutes(server));

  const space = new Hono<Env>()
    .route('/faults', faultRoutes)
    .use(withFaults)
    .route('/', topicRoutes('open'))
    .route('/nrs', behindLogin('main').route('/', resources(mainTypes, 'main')))
    .route('/platform', behindLogin('platform').route('/', resources(platformTypes, 'platform')))
    .route('/rs', behindLogin('older'))
    .all('*', () => {
      throw Refusal.missing();
    });

  return new Hono<Env>()
    .use('/s/:space/*', async (c, next) => {
      if (c.env.incoming && !spaces.phoneLines.accept(c.env.incoming)) return RESPONSE_ALREADY_SENT;
      c.set('space', spaces.get(c.req.param('space')));
      c.set('token', c.req.header('x-auth-token') ?? '');
      await next();
      if (c.req.method !== 'GET') c.var.space.saveSoon();
      return undefined;
    })
    .route('/s/:space', space)
    .onError(refuse);
}

/** Longer paths are mounted first, so that "/storage/sheets" wins over "/storage" whatever the files are named. */
function topicRoutes(part: 'main' | 'platform' | 'older' | 'open'): Hono<Env> {
  const mounts = allTopics.flatMap((topic) => Object.entries(topic[part] ?? {}));
  const all = new Hono<Env>();
  for (const [path, routes] of mounts.toSorted(([a], [b]) => b.length - a.length)) all.route(path, routes);
  return all;
}

function resources(types: EntityType[], server: Server): Hono<Env> {
  const all = new Hono<Env>();
  for (const type of types) all.route(type.path ?? `/${type.type}`, resource(type, server));
  return all;
}

const loggedIn = createMiddleware<Env>(async (c, next) => {
  const { space, token } = c.var;
  c.set('rights', new Rights(space.items, space.sessions.check(token)));
  await next();
});
