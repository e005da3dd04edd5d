import { sha512 } from '~/kernel/text/sha512';
import { CacheObjectsClass } from './CacheObjects';

/** Keeps a list of commands for each entry, such as a plan, under the entry's id. */
export const CacheCommands = new CacheObjectsClass('commands', sha512);
