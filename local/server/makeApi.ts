import { Hono } from 'hono';
import { createMiddleware } from 'hono/factory';
import { mainTypes, platformTypes, type EntityType } from './entityTypes.ts';
import type { Env } from './Env.ts';
import type { Server } from './EventFeed.ts';
import { Refusal } from './Refusal.ts';
import { refuse } from './refuse.ts';
import { resource } from './resource.ts';
import { Rights } from './Rights.ts';
import type { Spaces } from './Spaces.ts';
import { archive } from './topics/archive.ts';
import { attachment } from './topics/attachment.ts';
import { configuration } from './topics/configuration.ts';
import { download, downloadToken } from './topics/download.ts';
import { eventHistory } from './topics/event.ts';
import { extra } from './topics/extra.ts';
import { faults } from './topics/faults.ts';
import { favorite, olderFavorite } from './topics/favorite.ts';
import { jobType } from './topics/jobType.ts';
import { login } from './topics/login.ts';
import { manifest } from './topics/manifest.ts';
import { olderArchive } from './topics/olderArchive.ts';
import { olderStream } from './topics/olderStream.ts';
import { pages } from './topics/pages.ts';
import { permission } from './topics/permission.ts';
import { plan } from './topics/plan.ts';
import { project } from './topics/project.ts';
import { schedule } from './topics/schedule.ts';
import { sheetFiles } from './topics/sheetFiles.ts';
import { sheetRelation } from './topics/sheetRelation.ts';
import { singleSignOn } from './topics/singleSignOn.ts';
import { storage } from './topics/storage.ts';
import { task } from './topics/task.ts';
import { profile, user } from './topics/user.ts';
import { withFaults } from './withFaults.ts';

/**
 * Everything below "/s/<space>/" that answers the app. Most of it is the common resource of the types in `entityTypes`; special
 * requests stand in `topics/`, one file each, and are named here. The first route that answers wins.
 */
export function makeApi(spaces: Spaces): Hono<Env> {
  const main = new Hono<Env>()
    .route('/login', login)
    .get('/ping/user', (c) => {
      if (c.var.token) c.var.space.sessions.check(c.var.token);
      return c.json(true);
    })
    .route('/download', download)
    .use(loggedIn)
    .route('/download', downloadToken)
    .route('/event', eventHistory('main'))
    .route('/archive', archive('main'))
    .route('/extra', extra)
    .route('/user', user)
    .route('/profile', profile)
    .route('/permission', permission)
    .route('/project', project)
    .route('/msproject/file', schedule)
    .route('/xml-project', schedule)
    .route('/plan', plan)
    .route('/sheet-relation', sheetRelation)
    .route('/favorite', favorite)
    .route('/attachment', attachment)
    .route('/task', task)
    .route('/1c/jobtype', jobType)
    .route('/', resources(mainTypes, 'main'));

  const platform = new Hono<Env>()
    .use(loggedIn)
    .route('/eventstorage', eventHistory('platform'))
    .route('/archive', archive('platform'))
    .route('/', resources(platformTypes, 'platform'));

  const older = new Hono<Env>()
    .use(loggedIn)
    .route('/commands', olderStream)
    .route('/archive', olderArchive)
    .route('/favorite', olderFavorite)
    .route('/', manifest);

  const space = new Hono<Env>()
    .route('/faults', faults)
    .use(withFaults)
    .route('/nrs', main)
    .route('/rs', older)
    .route('/platform', platform)
    .route('/storage/sheets', sheetFiles)
    .route('/storage', storage)
    .route('/pages', pages)
    .route('/oauth2/authorization/keycloak', singleSignOn)
    .route('/', configuration)
    .all('*', () => {
      throw Refusal.missing();
    });

  return new Hono<Env>()
    .use('/s/:space/*', async (c, next) => {
      const name = c.req.param('space');
      c.set('space', spaces.get(name));
      c.set('token', c.req.header('x-auth-token') ?? '');
      await next();
      if (c.req.method !== 'GET') spaces.saveSoon(name);
    })
    .route('/s/:space', space)
    .onError(refuse);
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
