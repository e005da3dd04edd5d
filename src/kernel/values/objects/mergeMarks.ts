import equal from 'fast-deep-equal';
import { isPlainObject } from './isPlainObject';
import { mergeById } from './mergeById';

type Values = Readonly<Record<string, unknown>>;

/** The marks on a drawing, and the objects picked in a model. */
const LISTS: readonly string[] = ['shapes', 'forgeObjects'];

const toList = (value: unknown): readonly unknown[] => (Array.isArray(value) ? value : []);

/** The id of the drawing or model. */
function getGround(value: unknown): unknown {
  if (!isPlainObject(value)) return undefined;
  if (value.forgeObjects) return value.documentId;
  return isPlainObject(value.document) ? value.document.id : undefined;
}

/** A form stores the objects of a model as text. */
function parseModel(value: unknown): unknown {
  try {
    return typeof value === 'string' ? JSON.parse(value) : undefined;
  } catch {
    return undefined;
  }
}

function mergeMembers(base: Values, received: Values, local: Values): Values {
  const merged: Record<string, unknown> = {};
  for (const name of Object.keys({ ...received, ...local })) {
    const [former, latest, own] = [base[name], received[name], local[name]];
    if (LISTS.includes(name)) merged[name] = mergeById(toList(former), toList(latest), toList(own));
    else merged[name] = equal(former, own) ? latest : own;
  }
  // Without its pin, a drawing shows no marks at all.
  if (toList(merged.shapes).length) merged.pin ??= received.pin;
  return merged;
}

/**
 * Merges the marks on one drawing or model mark by mark. If the drawings differ, the user's value stays whole. Returns
 * undefined for all other values.
 */
export function mergeMarks(base: unknown, received: unknown, local: unknown): unknown {
  if (typeof local === 'string' && local.includes('"forgeObjects"')) {
    const merged = mergeMarks(parseModel(base), parseModel(received), parseModel(local));
    return merged && JSON.stringify(merged);
  }
  const ground = getGround(local);
  if (!ground) return undefined;
  if (getGround(received) !== ground) return local;
  return mergeMembers((getGround(base) === ground ? base : {}) as Values, received as Values, local as Values);
}
