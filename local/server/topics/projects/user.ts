import { Hono, type Context } from 'hono';
import { ObjectType } from '~/vocabulary/ObjectType';
import { entityTypes } from '../../entityTypes.ts';
import type { Env } from '../../Env.ts';
import { envelope } from '../../http/envelope.ts';
import type { Item } from '../../state/Item.ts';
import { setPassword } from '../../passwords.ts';
import { readUserList } from '../../readUserList.ts';
import { Refusal } from '../../http/Refusal.ts';
import { jsonBody, uploadedFile } from '../../http/requestBody.ts';
import { changesOf, createItem, existingItems, patchBody, patchItems } from '../../http/resource.ts';
import { shape } from '../../state/shape.ts';
import { Topic } from '../../Topic.ts';
import { mailPasswordLink } from '../account/login.ts';

const FOUND_USERS = 20;
const userType = entityTypes.get(ObjectType.USER)!;

/** The requests on users that the common resource does not cover. */
const routes = new Hono<Env>()
  .patch('/', async (c) => {
    const { ids, patch } = await jsonBody(c, patchBody);
    // The password is kept apart from the record, which everybody can read.
    const fields = patch.filter(({ path }) => path !== '/password');
    const passwordChange = patch.findLast(({ path }) => path === '/password');
    const password = passwordChange && shape.text(passwordChange.value, 'password');
    if (passwordChange && ids.join() !== c.var.rights.userId) existingItems(c, userType, 'update', ids);
    const users = patchItems(c, userType, ids, fields);
    if (password === undefined) return c.json(users);
    for (const { id } of users) setPassword(c.var.space, id, password);
    return c.json(ids.includes(c.var.rights.userId) ? renewToken(c) : users);
  })
  .post('/logout', (c) => {
    c.var.space.sessions.close(c.var.token);
    return c.json(true);
  })
  .put('/import', async (c) => {
    if (!c.var.rights.has('user:import', c.var.space.items.get(ObjectType.USER, c.var.rights.userId)!)) {
      throw Refusal.forbidden();
    }
    for (const { email, name } of readUserList((await uploadedFile(c)).content)) findOrCreate(c, email, name);
    return c.json(true);
  })
  .post('/invite', async (c) => {
    const { email } = await jsonBody(c, shape.record({ email: shape.text }));
    const invited = findOrCreate(c, email);
    mailPasswordLink(c, invited);
    return c.json({ response: invited });
  });

/** Searches everybody by name and e-mail address; without a text it suggests the first few. */
const olderRoutes = new Hono<Env>().get('/find', (c) => {
  const wanted = (c.req.query('text') ?? '').toLowerCase();
  const users = c.var.space.items.ofType(ObjectType.USER);
  const found = users.filter(
    ({ archivedDate, name, email }) =>
      !archivedDate && `${name as string}\n${email as string}`.toLowerCase().includes(wanted),
  );
  return c.json(envelope(found.slice(0, FOUND_USERS)));
});

const profileRoutes = new Hono<Env>()
  .post('/avatar', async (c) => {
    const avatar = `avatars/${c.var.rights.userId}-${Date.now()}`;
    c.var.space.files.put(avatar, await uploadedFile(c));
    return c.json(setAvatar(c, avatar));
  })
  .delete('/avatar', (c) => c.json(setAvatar(c, '')));

export const user = new Topic({
  main: { '/user': routes, '/profile': profileRoutes },
  older: { '/user': olderRoutes },
});

/** Users who change their own password go on with a new token. */
function renewToken(c: Context<Env>): string {
  const { space, rights, token } = c.var;
  space.sessions.expire(token);
  return space.sessions.open(space.items.get(ObjectType.USER, rights.userId)!);
}

function findOrCreate(c: Context<Env>, email: string, name = email.split('@')[0]): Item {
  const wanted = email.toLowerCase();
  const present = c.var.space.items.ofType(ObjectType.USER).find((item) => String(item.email).toLowerCase() === wanted);
  if (present) return present;
  // Roles are given to people of a company, so nobody could choose them without one.
  const { organization, organizationId } = c.var.space.items.get(ObjectType.USER, c.var.rights.userId)!;
  return createItem(c, userType, { email, name, organization, organizationId });
}

function setAvatar(c: Context<Env>, avatar: string): Item {
  const me = c.var.space.items.get(ObjectType.USER, c.var.rights.userId)!;
  return changesOf(c).update(me, { ...me, avatar });
}
