import { Hono } from 'hono';
import { EventType } from '~/vocabulary/EventType';
import { addressOf } from '../../http/addressOf.ts';
import { Changes } from '../../state/Changes.ts';
import type { Env } from '../../Env.ts';
import { formBody } from '../../http/requestBody.ts';
import { accounts } from '../../sample/accounts.ts';
import { Topic } from '../../Topic.ts';

const FAILED = 500;

const buttons = accounts.map(({ email }) => `<button name="email" value="${email}">${email}</button>`);

const PAGE = `<!doctype html>
<html lang="en">
  <meta name="viewport" content="width=device-width" />
  <title>Single sign-on</title>
  <style>
    body { font: 16px/24px sans-serif; max-width: 360px; margin: 64px auto; padding: 0 16px; text-align: center }
    form { display: grid; gap: 8px }
    button { font: inherit; min-height: 44px }
  </style>
  <h1>Single sign-on</h1>
  <form method="post">${buttons.join('')}<button>Refuse</button></form>
</html>`;

/** Simulates the single sign-on server. It redirects back to the app with tokens or an error. */
const routes = new Hono<Env>()
  .get('/', (c) => c.html(PAGE))
  .post('/', async (c) => {
    const email = (await formBody(c)).get('email');
    const { items, sessions } = c.var.space;
    const user = items.ofType('user').find((item) => item.email === email);
    if (user) new Changes(c.var.space, user.id).announce(EventType.LOGIN, user);
    const outcome: Record<string, string> = user
      ? {
          accessToken: sessions.open(user),
          userId: user.id,
          keycloakAccessToken: sessions.open(user),
          keycloakRefreshToken: sessions.open(user),
        }
      : { errorCode: String(FAILED) };
    return c.redirect(`${addressOf(c)}/#/successLogin?${new URLSearchParams(outcome)}`);
  });

export const singleSignOn = new Topic({ open: { '/oauth2/authorization/keycloak': routes } });
