import type { CommandStore } from './CommandStore';

/** An app that is killed halfway has some commands in both stores; the next move finds them by their ids. */
export async function moveCommands(from: CommandStore, to: CommandStore): Promise<void> {
  await copyCommands(from, to);
  await from.clear();
}

export async function copyCommands(from: Pick<CommandStore, 'getAll'>, to: CommandStore): Promise<void> {
  const known = new Set((await to.getAll()).map(({ id }) => id));
  for (const command of await from.getAll()) if (!known.has(command.id)) await to.add(command);
}
