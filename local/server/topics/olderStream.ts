import { Hono } from 'hono';
import type { Env } from '../Env.ts';
import { Refusal } from '../Refusal.ts';
import type { StreamCommand } from '../Space.ts';

interface PollCommand {
  userId: string;
  data: { command?: string; content?: { id?: string } };
}

const DUPLICATE = 192;

/** The older command stream: takes commands one by one and hands them out to those who poll. */
export const olderStream = new Hono<Env>().post('/', async (c) => {
  const { commands } = c.var.space;
  const command = await c.req.json<StreamCommand | PollCommand>();
  if (!('id' in command)) return c.json(envelope({ content: commandsAfter(commands, command) }));
  if (commands.some(({ id }) => id === command.id)) throw new Refusal(400, DUPLICATE, 'Duplicate rejected');
  commands.push(command);
  return c.json(envelope(null));
});

export function envelope(response: unknown): object {
  return { code: 0, message: 'OK', time: Date.now(), response };
}

function commandsAfter(commands: StreamCommand[], { userId, data }: PollCommand): StreamCommand[] {
  const own = commands.filter((command) => command.userId === userId);
  return own.slice(own.findIndex(({ id }) => id === data.content?.id) + 1);
}
