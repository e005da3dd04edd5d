import { makeLogger } from '~/kernel/base/makeLogger';
import { type Watcher, WatcherRegistry } from './WatcherRegistry';

/** One piece of a `kv-watch` attribute; without a watcher it repeats the element's children. */
export interface Expression {
  text: string;
  path: string;
  watcher?: Watcher;
}

const REPEAT = 'repeat';

const logger = makeLogger('parent-watch');

function parseExpression(text: string): Expression | undefined {
  const open = text.indexOf('(');
  const comma = text.indexOf(',');
  const close = text.lastIndexOf(')');
  const name = text.slice(0, Math.max(open, 0)).trim();
  const path = text.slice(open + 1, comma < 0 ? close : comma).trim();
  if (!name || !path) {
    logger.warn(`not correct expression "${text}"`);
    return undefined;
  }
  if (path.includes(':')) logger.error('trying to define variable name with undeclared syntax');
  if (name === REPEAT) return { text, path };
  const kind = Object.hasOwn(WatcherRegistry, name) && WatcherRegistry[name];
  if (!kind) {
    logger.error(`not correct watcher name: "${name}"`);
    return undefined;
  }
  try {
    return { text, path, watcher: kind(comma < 0 ? '' : text.slice(comma + 1, close).trim()) };
  } catch {
    logger.warn(`not correct expression "${text}"`);
    return undefined;
  }
}

/** A cache: there are few templates and many rows, so each attribute is parsed once. */
const parsed = new Map<string, readonly Expression[]>();

/** Reads the value of a `kv-watch` attribute: "css(state, {"1": "on"}); escape(title)". */
export function parseWatch(attribute: string): readonly Expression[] {
  let expressions = parsed.get(attribute);
  if (!expressions) {
    const pieces = attribute.split(';').map((piece) => piece.trim());
    expressions = pieces.filter(Boolean).flatMap((piece) => parseExpression(piece) ?? []);
    parsed.set(attribute, expressions);
  }
  return expressions;
}
