import { Hono } from 'hono';
import { EventType } from '~/vocabulary/EventType';
import { Changes } from '../Changes.ts';
import type { Env } from '../Env.ts';
import { isPassword } from '../passwords.ts';
import { Refusal } from '../Refusal.ts';
import { accounts } from '../sample/accounts.ts';
import type { Space } from '../Space.ts';

const WRONG_CREDENTIALS = 101;
const ATTEMPTS_EXHAUSTED = 210;
const ACCOUNT_BLOCKED = 233;
const ATTEMPTS = 5;

export const login = new Hono<Env>()
  .post('/', async (c) => {
    const { email, password } = await c.req.json<{ email: string; password: string }>();
    const { space } = c.var;
    const user = space.items.ofType('user').find((item) => item.email === email && !item.archivedDate);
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
  });

function isPasswordOf({ passwords }: Space, userId: string, password: string): boolean {
  const changed = passwords[userId];
  if (changed) return isPassword(password, changed);
  return accounts.some((account) => account.id === userId && account.password === password);
}
