import { Hono, type Context } from 'hono';
import { EventType } from '~/vocabulary/EventType';
import { ObjectType } from '~/vocabulary/ObjectType';
import { changeSchedule } from '../changeSchedule.ts';
import { entityTypes } from '../entityTypes.ts';
import type { Env } from '../Env.ts';
import { envelope } from '../http/envelope.ts';
import { jsonOrText } from '../http/jsonOrText.ts';
import { Refusal } from '../http/Refusal.ts';
import { jsonBody } from '../http/requestBody.ts';
import { changesOf, createItem, existingItems, patchItems } from '../http/resource.ts';
import type { ServerEvent } from '~/data/sync/ServerEvent';
import { shape } from '../state/shape.ts';
import { savedState } from '../state/spaceState.ts';
import { Topic } from '../Topic.ts';

/** A command without an id is a poll. */
const command = shape.record({
  id: shape.optional(shape.text),
  type: shape.optional(shape.text),
  data: shape.record({}),
});
/** `content.id` is the last event that the app knows. */
const poll = shape.record({ content: shape.optional(shape.record({ id: shape.optional(shape.text) })) });
/** A command describes its change by the fields of the event that will follow. */
const change = shape.record({
  eventType: shape.text,
  objectType: shape.text,
  objectId: shape.text,
  changes: shape.optional(shape.list(shape.record({ field: shape.text, value: shape.text }))),
});

const DUPLICATE = 192;
const LOG_LENGTH = 500;

/** The commands that were carried out, to refuse one that is sent again. */
const doneCommands = savedState('commands', (): { id: string }[] => []);

/** The older command stream: executes posted commands, and answers polls with the events since the last one. */
const routes = new Hono<Env>()
  .get('/read/user/:id', (c) => {
    const after = c.req.query('lastCommandId') ?? '';
    const commands = eventsAfter(c, after).slice(0, LOG_LENGTH);
    return c.json(envelope({ commands, lastCommandId: commands.at(-1)?.id ?? after }));
  })
  .post('/', async (c) => {
    const commands = doneCommands(c.var.space);
    const { id, type, data } = await jsonBody(c, command);
    if (!id) return c.json(envelope({ content: eventsAfter(c, poll(data, 'data').content?.id ?? '') }));
    if (commands.some((done) => done.id === id)) throw new Refusal(400, DUPLICATE, 'Duplicate rejected');
    if (type === ObjectType.MSP_TASK) changeSchedule(c, data);
    else carryOut(c, change(data, 'data'));
    commands.push({ id });
    return c.json(envelope(null));
  });

export const olderStream = new Topic({ older: { '/commands': routes } });

const eventsAfter = (c: Context<Env>, lastId: string): ServerEvent[] =>
  c.var.space.feed.visibleTo(c.var.rights.userId, 'main', lastId);

function carryOut(
  c: Context<Env>,
  { eventType, objectType, objectId: id, changes = [] }: ReturnType<typeof change>,
): void {
  const type = entityTypes.get(objectType);
  if (!type) throw Refusal.badRequest('Unsupported object type');
  const fields = changes.map(({ field, value }) => [field, jsonOrText(value)] as const);
  const write = changesOf(c);
  if (eventType === EventType.CREATE) createItem(c, type, { ...Object.fromEntries(fields), id });
  else if (eventType === EventType.ARCHIVE)
    existingItems(c, type, 'delete', [id]).forEach((item) => write.remove(item));
  else if (eventType === EventType.RESTORE)
    existingItems(c, type, 'restore', [id]).forEach((item) => write.restore(item));
  else if (eventType === EventType.UPDATE || eventType === EventType.MOVE) {
    const patch = fields.map(([field, value]) => ({ op: 'add', path: `/${field}`, value }));
    patchItems(c, type, [id], patch);
  } else throw Refusal.badRequest('Unsupported command');
}
