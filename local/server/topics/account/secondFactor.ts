import { type Context, Hono } from 'hono';
import { Secret, TOTP } from 'otpauth';
import { toDataURL } from 'qrcode';
import type { Env } from '../../Env.ts';
import { Refusal } from '../../http/Refusal.ts';
import { jsonBody } from '../../http/requestBody.ts';
import { shape } from '../../state/shape.ts';
import { memoryState, savedState } from '../../state/spaceState.ts';
import { Topic } from '../../Topic.ts';

const WRONG_CODE = 236;
const KEY_BYTES = 20;
/** Clocks differ, so a code is also accepted one period earlier and later. */
const ACCEPTED_PERIODS = 1;
const QR_PX = 400;

/** Keys that have been shown, by user id. A key counts only after a valid code. */
const offeredKeys = memoryState(() => new Map<string, string>());
/** The keys in use, by user id. They are no fields of the users, whom everybody can read. */
const keys = savedState('authenticatorKeys', (): Record<string, string> => ({}));

const authenticator = shape.record({ type: shape.text });

const routes = new Hono<Env>()
  // The same key for a repeated request, since the answers may arrive in any order.
  .get('/', async (c) => c.json(await describeKey(c)))
  .post('/update', async (c) => {
    await jsonBody(c, authenticator);
    offeredKeys(c.var.space).delete(c.var.rights.userId);
    return c.json({ data: await describeKey(c) });
  })
  .post('/validation', async (c) => {
    const { code } = await jsonBody(c, shape.record({ type: shape.text, code: shape.text }));
    const { space, rights } = c.var;
    const key = offeredKeys(space).get(rights.userId);
    if (!key || makeTotp(key).validate({ token: code, window: ACCEPTED_PERIODS }) === null) {
      throw new Refusal(400, WRONG_CODE, 'Wrong code');
    }
    keys(space)[rights.userId] = key;
    return c.text('true');
  });

export const secondFactor = new Topic({ main: { '/2fa': routes } });

async function describeKey({ var: { space, rights } }: Context<Env>): Promise<{ secret: string; qr: string }> {
  const offered = offeredKeys(space);
  const secret = offered.get(rights.userId) ?? new Secret({ size: KEY_BYTES }).base32;
  offered.set(rights.userId, secret);
  const { email } = space.items.get('user', rights.userId)!;
  return { secret, qr: await toDataURL(makeTotp(secret, String(email)).toString(), { width: QR_PX }) };
}

const makeTotp = (key: string, label = '') => new TOTP({ issuer: 'Tarnell', label, secret: Secret.fromBase32(key) });
