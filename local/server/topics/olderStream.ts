import { Hono, type Context } from 'hono';
import { EventType } from '~/vocabulary/EventType';
import { entityTypes } from '../entityTypes.ts';
import type { Env } from '../Env.ts';
import { envelope } from '../envelope.ts';
import { Refusal } from '../Refusal.ts';
import { changesOf, createItem, existingItems, patchItems } from '../resource.ts';
import type { ServerEvent } from '../ServerEvent.ts';
import { savedState } from '../spaceState.ts';
import { Topic } from '../Topic.ts';

interface StreamCommand {
  id: string;
  userId: string;
  type: string;
  data: unknown;
}

interface PollCommand {
  userId: string;
  data: { command?: string; content?: { id?: string } };
}

/** What a command asks for, in the words of the event that it leads to. */
type Wish = Pick<ServerEvent, 'eventType' | 'objectType' | 'objectId'> & Partial<Pick<ServerEvent, 'changes'>>;

const DUPLICATE = 192;
const LOG_LENGTH = 500;

/** The commands that were carried out, to refuse one that is sent again. */
const doneCommands = savedState('commands', (): { id: string }[] => []);

/** The older command stream: carries commands out one by one, and tells what has happened to those who ask. */
const routes = new Hono<Env>()
  .get('/read/user/:id', (c) => {
    const after = c.req.query('lastCommandId') ?? '';
    const commands = eventsAfter(c, after).slice(0, LOG_LENGTH);
    return c.json(envelope({ commands, lastCommandId: commands.at(-1)?.id ?? after }));
  })
  .post('/', async (c) => {
    const commands = doneCommands(c.var.space);
    const command = await c.req.json<StreamCommand | PollCommand>();
    if (!('id' in command)) return c.json(envelope({ content: eventsAfter(c, command.data.content?.id ?? '') }));
    if (commands.some(({ id }) => id === command.id)) throw new Refusal(400, DUPLICATE, 'Duplicate rejected');
    carryOut(c, command.data as Wish);
    commands.push({ id: command.id });
    return c.json(envelope(null));
  });

export const olderStream = new Topic({ older: { '/commands': routes } });

/** Without an id, or with one that is forgotten by now: all that are kept. */
function eventsAfter(c: Context<Env>, lastId: string): ServerEvent[] {
  const events = c.var.space.feed.visibleTo(c.var.rights.userId, 'main');
  return events.slice(events.findIndex(({ id }) => id === lastId) + 1);
}

function carryOut(c: Context<Env>, { eventType, objectType, objectId: id, changes = [] }: Wish): void {
  const type = entityTypes.get(objectType);
  if (!type) throw Refusal.badRequest('Unsupported object type');
  const fields = changes.map(({ field, value }) => [field, readValue(value)] as const);
  const write = changesOf(c);
  if (eventType === EventType.CREATE) createItem(c, type, { ...Object.fromEntries(fields), id });
  else if (eventType === EventType.ARCHIVE)
    existingItems(c, type, 'delete', [id]).forEach((item) => write.remove(item));
  else if (eventType === EventType.RESTORE)
    existingItems(c, type, 'restore', [id]).forEach((item) => write.restore(item));
  else if (eventType === EventType.UPDATE || eventType === EventType.MOVE) {
    const patch = fields.map(([field, value]) => ({ op: 'replace', path: `/${field}`, value }));
    patchItems(c, type, [id], patch);
  } else throw Refusal.badRequest('Unsupported command');
}

function readValue(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}
