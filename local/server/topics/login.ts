import { randomBytes } from 'node:crypto';
import { Hono } from 'hono';
import { EventType } from '~/vocabulary/EventType';
import { Changes } from '../Changes.ts';
import { addressOf } from '../addressOf.ts';
import type { Env } from '../Env.ts';
import type { Item } from '../Item.ts';
import { digestPassword, isPassword } from '../passwords.ts';
import { Refusal } from '../Refusal.ts';
import { accounts } from '../sample/accounts.ts';
import type { Space } from '../Space.ts';

const WRONG_CREDENTIALS = 101;
const LINK_ALREADY_SENT = 111;
const WRONG_RESET_LINK = 119;
const ATTEMPTS_EXHAUSTED = 210;
const ACCOUNT_BLOCKED = 233;
const ATTEMPTS = 5;
const REMIND_AGAIN_AFTER_MS = 60_000;

export const login = new Hono<Env>()
  .post('/', async (c) => {
    const { email, password } = await c.req.json<{ email: string; password: string }>();
    const { space } = c.var;
    const user = findUser(space, email);
    const failures = space.failedLogins.get(email) ?? 0;
    if (failures >= ATTEMPTS) throw new Refusal(400, ATTEMPTS_EXHAUSTED, 'Attempts are exhausted');
    if (!user || !isPasswordOf(space, user.id, password)) {
      space.failedLogins.set(email, failures + 1);
      // The app shows this message as the number of attempts left.
      throw new Refusal(400, WRONG_CREDENTIALS, String(ATTEMPTS - failures - 1));
    }
    space.failedLogins.delete(email);
    if (user.isLocked) throw new Refusal(400, ACCOUNT_BLOCKED, 'Account is blocked');
    new Changes(space, user.id).announce(EventType.LOGIN, user);
    return c.json({ ...user, accessToken: space.sessions.open(user) });
  })
  .post('/refresh', (c) => {
    const { space, token } = c.var;
    const user = space.items.get('user', space.sessions.find(token).userId)!;
    space.sessions.expire(token);
    return c.json({ response: space.sessions.open(user) });
  })
  .post('/forgot', async (c) => {
    const { email } = await c.req.json<{ email: string }>();
    const { space } = c.var;
    const now = Date.now();
    if (now - (space.remindedAt.get(email) ?? 0) < REMIND_AGAIN_AFTER_MS) return c.json({ code: LINK_ALREADY_SENT });
    space.remindedAt.set(email, now);
    const user = findUser(space, email);
    if (user) {
      const token = randomBytes(24).toString('base64url');
      space.resetTokens.set(token, user.id);
      space.sendMail({ to: email, link: `${addressOf(c)}/#/start/reset/${token}` });
    }
    // The same answer for everybody: it must not tell who has an account.
    return c.json({});
  })
  .post('/reset', async (c) => {
    const { password, resetToken } = await c.req.json<{ password: string; resetToken: string }>();
    const { space } = c.var;
    const userId = space.resetTokens.get(resetToken);
    if (!userId) throw new Refusal(400, WRONG_RESET_LINK, 'Wrong reset link');
    if (!password) throw Refusal.badRequest();
    space.resetTokens.delete(resetToken);
    space.passwords[userId] = digestPassword(password);
    space.failedLogins.delete(String(space.items.get('user', userId)!.email));
    return c.json({});
  });

function findUser({ items }: Space, email: string): Item | undefined {
  return items.ofType('user').find((item) => item.email === email && !item.archivedDate);
}

function isPasswordOf({ passwords }: Space, userId: string, password: string): boolean {
  const changed = passwords[userId];
  if (changed) return isPassword(password, changed);
  return accounts.some((account) => account.id === userId && account.password === password);
}
