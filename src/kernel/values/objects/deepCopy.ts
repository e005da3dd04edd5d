import { isPlainObject } from './isPlainObject';

/**
 * Copies plain objects and arrays deeply; other values, such as dates and files, are shared. Drops undefined members.
 */
export function deepCopy<T>(value: T): T {
  if (Array.isArray(value)) return value.map(deepCopy) as T;
  if (!isPlainObject(value)) return value;
  const copy: Record<string, unknown> = {};
  for (const key of Object.keys(value)) {
    if (value[key] !== undefined) copy[key] = deepCopy(value[key]);
  }
  return copy as T;
}
