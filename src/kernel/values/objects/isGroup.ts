import { isPlainObject } from './isPlainObject';

const hasId = (value: unknown) => isPlainObject(value) && 'id' in value;

/**
 * Whether the value holds several answers of a form, each of which may come from somebody else. A record that has an id
 * is a single answer, and so are all marks on a drawing.
 */
export const isGroup = (value: unknown): value is Readonly<Record<string, unknown>> =>
  isPlainObject(value) && !hasId(value) && !Object.values(value).some(hasId);
