import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import { CommandType } from '~/vocabulary/CommandType';
import type { CommandDto } from './CommandDto';

/**
 * Earlier versions of the app stored a new item without the id that they had given it. Its row and the later commands
 * need it.
 */
export function withItemId(command: CommandDto): CommandDto {
  const { action, data, entityId } = command;
  if (action !== CommandType.CREATE || !isPlainObject(data) || data.id) return command;
  return { ...command, data: { ...data, id: entityId } };
}
