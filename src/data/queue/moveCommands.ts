import { makeLogger } from '~/kernel/base/makeLogger';
import type { CommandStore } from './CommandStore';

const logger = makeLogger('command-queue');

/**
 * An app that is killed halfway has a command in both stores; the next move finds it by its id. A command that cannot
 * be written stays where it is, and the next start tries again.
 */
export async function moveCommands(from: CommandStore, to: CommandStore): Promise<void> {
  const known = await readIds(to);
  const commands = await from.getAll();
  const moved: string[] = [];
  for (const command of commands) {
    try {
      if (!known.has(command.id)) await to.add(command);
      moved.push(command.id);
    } catch (error) {
      logger.error('a command was not moved', command.context, command.action, error);
    }
  }
  if (moved.length === commands.length) await from.clear();
  else for (const id of moved) await from.remove(id);
}

export async function copyCommands(from: Pick<CommandStore, 'getAll'>, to: CommandStore): Promise<void> {
  const known = await readIds(to);
  for (const command of await from.getAll()) if (!known.has(command.id)) await to.add(command);
}

const readIds = async (store: CommandStore) => new Set((await store.getAll()).map(({ id }) => id));
