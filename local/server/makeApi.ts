import { Hono } from 'hono';
import type { Context } from 'hono';
import { createMiddleware } from 'hono/factory';
import { mainTypes, platformTypes } from './entityTypes.ts';
import type { Env } from './Env.ts';
import { Refusal } from './Refusal.ts';
import { resource } from './resource.ts';
import { Rights } from './Rights.ts';
import type { Spaces } from './Spaces.ts';
import { configuration } from './topics/configuration.ts';
import { eventHistory } from './topics/event.ts';
import { faults } from './topics/faults.ts';
import { login } from './topics/login.ts';
import { storage } from './topics/storage.ts';
import { withFaults } from './withFaults.ts';

/** Everything below "/s/<space>/" that answers the app. Special requests stand in `topics/`, one file each. */
export function makeApi(spaces: Spaces): Hono<Env> {
  const main = new Hono<Env>()
    .route('/login', login)
    .get('/ping/user', (c) => {
      if (c.var.token) c.var.space.sessions.check(c.var.token);
      return c.json(true);
    })
    .use(loggedIn)
    .route('/event', eventHistory('main'));
  for (const type of mainTypes) main.route(type.path ?? `/${type.type}`, resource(type, 'main'));

  const platform = new Hono<Env>().use(loggedIn).route('/eventstorage', eventHistory('platform'));
  for (const type of platformTypes) platform.route(type.path ?? `/${type.type}`, resource(type, 'platform'));

  const api = new Hono<Env>();
  api.use('/s/:space/*', async (c, next) => {
    c.set('space', spaces.get(c.req.param('space')));
    c.set('token', c.req.header('x-auth-token') ?? '');
    await next();
    if (c.req.method !== 'GET') spaces.saveSoon(c.req.param('space'));
  });
  api
    .route('/s/:space/faults', faults)
    .use('/s/:space/:part/*', withFaults)
    .route('/s/:space/nrs', main)
    .route('/s/:space/platform', platform)
    .route('/s/:space', configuration)
    .route('/s/:space/storage', storage)
    .all('/s/:space/:part/*', () => {
      throw Refusal.missing();
    });
  return api.onError(refuse);
}

const loggedIn = createMiddleware<Env>(async (c, next) => {
  const { space, token } = c.var;
  c.set('rights', new Rights(space.items, space.sessions.check(token)));
  await next();
});

function refuse(error: Error, c: Context<Env>): Response {
  const refusal = error instanceof Refusal ? error : new Refusal(500, 105, 'Server error');
  if (refusal !== error) console.error(error);
  return c.json(refusal.toBody(), refusal.status);
}
