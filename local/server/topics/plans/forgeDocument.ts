import { Hono } from 'hono';
import { ObjectType } from '~/vocabulary/ObjectType';
import type { Env } from '../../Env.ts';
import { newId } from '../../state/newId.ts';
import { Refusal } from '../../http/Refusal.ts';
import { EXPIRED_TOKEN, modelItems, models } from '../../sample/models.ts';
import { memoryState } from '../../state/spaceState.ts';
import { Topic } from '../../Topic.ts';

const renewedTokens = memoryState(() => new Set<string>());

const tokens = new Hono<Env>().get('/getToken', (c) => {
  const document = c.var.space.items.get(ObjectType.FORGE_DOCUMENT, c.req.query('ids') ?? '');
  if (!document) return c.json([]);
  const token = newId();
  renewedTokens(c.var.space).add(token);
  return c.json([{ ...document, token }]);
});

/** What the model viewer reads, with a token of its own. */
const files = new Hono<Env>().get('/:urn', (c) => {
  const { space } = c.var;
  const urn = c.req.param('urn');
  const token = c.req.header('Authorization')?.replace('Bearer ', '') ?? '';
  const document = space.items.ofType(ObjectType.FORGE_DOCUMENT).find((each) => each.urn === urn);
  const model = models.get(urn);
  if (!document || !model) throw Refusal.missing();
  const isValid = renewedTokens(space).has(token) || (token === document.token && token !== EXPIRED_TOKEN);
  return isValid ? c.json(model) : c.json({ message: 'The token has run out' }, 401);
});

export const forgeDocument = new Topic({
  platform: { '/forge-documents': tokens },
  open: { '/models': files },
  sample: () => ({ items: modelItems }),
});
