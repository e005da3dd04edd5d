import { makeLogger } from './makeLogger';

const logger = makeLogger('deprecated');
const reported = new Set<string>();

/** Warns once for each name. */
export function Deprecated(name: string, hint = ''): void {
  if (reported.has(name)) return;
  reported.add(name);
  logger.warn(`"${name}" is deprecated; ${hint}`);
}
