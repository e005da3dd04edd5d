import { randomBytes } from 'node:crypto';
import { Hono, type Context } from 'hono';
import { EventType } from '~/vocabulary/EventType';
import { Changes } from '../../state/Changes.ts';
import { addressOf } from '../../http/addressOf.ts';
import type { Env } from '../../Env.ts';
import type { Item } from '../../state/Item.ts';
import { sendMail } from '../../mails.ts';
import { isPasswordOf, setPassword } from '../../passwords.ts';
import { Refusal } from '../../http/Refusal.ts';
import { jsonBody } from '../../http/requestBody.ts';
import { shape } from '../../state/shape.ts';
import type { Space } from '../../state/Space.ts';
import { memoryState } from '../../state/spaceState.ts';
import { Topic } from '../../Topic.ts';

const WRONG_CREDENTIALS = 101;
const LINK_ALREADY_SENT = 111;
const WRONG_RESET_LINK = 119;
const ATTEMPTS_EXHAUSTED = 210;
const ACCOUNT_BLOCKED = 233;
const ATTEMPTS = 5;
const REMIND_AGAIN_AFTER_MS = 60_000;

/** The number of wrong passwords in a row, by e-mail in lower case. */
const failedLogins = memoryState(() => new Map<string, number>());
/** When a reminder was last asked for, by e-mail in lower case. */
const remindedAt = memoryState(() => new Map<string, number>());
/** The id of the user whose password a mailed token may set, by token. */
const resetTokens = memoryState(() => new Map<string, string>());

const routes = new Hono<Env>()
  .post('/', async (c) => {
    const { email: typed, password } = await jsonBody(c, shape.record({ email: shape.text, password: shape.text }));
    const { space } = c.var;
    const email = typed.toLowerCase();
    const user = findUser(space, email);
    const failures = failedLogins(space).get(email) ?? 0;
    if (failures >= ATTEMPTS) throw new Refusal(400, ATTEMPTS_EXHAUSTED, 'Attempts are exhausted');
    if (!user || !isPasswordOf(space, user.id, password)) {
      failedLogins(space).set(email, failures + 1);
      // The app shows this message as the number of attempts left.
      throw new Refusal(400, WRONG_CREDENTIALS, String(ATTEMPTS - failures - 1));
    }
    failedLogins(space).delete(email);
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
    const email = (await jsonBody(c, shape.record({ email: shape.text }))).email.toLowerCase();
    const { space } = c.var;
    const now = Date.now();
    if (now - (remindedAt(space).get(email) ?? 0) < REMIND_AGAIN_AFTER_MS) return c.json({ code: LINK_ALREADY_SENT });
    remindedAt(space).set(email, now);
    const user = findUser(space, email);
    if (user) mailPasswordLink(c, user);
    // The same answer for everybody: it must not tell who has an account.
    return c.json({});
  })
  .post('/reset', async (c) => {
    const { password, resetToken } = await jsonBody(c, shape.record({ password: shape.text, resetToken: shape.text }));
    const { space } = c.var;
    const userId = resetTokens(space).get(resetToken);
    if (!userId) throw new Refusal(400, WRONG_RESET_LINK, 'Wrong reset link');
    if (!password) throw Refusal.badRequest();
    resetTokens(space).delete(resetToken);
    setPassword(space, userId, password);
    failedLogins(space).delete(String(space.items.get('user', userId)!.email).toLowerCase());
    return c.json({});
  });

const ping = new Hono<Env>().get('/user', (c) => {
  if (c.var.token) c.var.space.sessions.check(c.var.token);
  return c.json(true);
});

export const login = new Topic({ open: { '/nrs/login': routes, '/nrs/ping': ping } });

/** The link leads to a page on which the user sets a password. */
export function mailPasswordLink(c: Context<Env>, { id, email }: Item): void {
  const token = randomBytes(24).toString('base64url');
  resetTokens(c.var.space).set(token, id);
  sendMail(c.var.space, { to: String(email), link: `${addressOf(c)}/#/start/reset/${token}` });
}

/** Expects lower case. The address may be stored as somebody has written it in a list. */
function findUser({ items }: Space, email: string): Item | undefined {
  return items.ofType('user').find((item) => String(item.email).toLowerCase() === email && !item.archivedDate);
}
