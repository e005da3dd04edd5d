import { isPlainObject } from './isPlainObject';

/**
 * Whether the value holds several answers of a form, each of which may come from somebody else. They may form further groups, such as a
 * checklist. A record that has an id or holds one that has, such as a mark or all marks on a drawing, is a single answer.
 */
export const isGroup = (value: unknown): value is Readonly<Record<string, unknown>> =>
  isPlainObject(value) && !('id' in value) && Object.values(value).filter(isPlainObject).every(isGroup);
