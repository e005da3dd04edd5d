import { Refusal } from '../http/Refusal.ts';

/** Far above any form, and far below the depth at which `JSON.stringify` overflows the stack. */
const MAX_DEPTH = 100;

/** Returns the value, or refuses it if it is nested too deeply. `depth` is the level at which it will be stored. */
export function checkDepth<T>(value: T, depth = 0): T {
  if (depth > MAX_DEPTH) throw Refusal.badRequest('Nested too deeply');
  if (typeof value === 'object' && value !== null) for (const each of Object.values(value)) checkDepth(each, depth + 1);
  return value;
}
