import { toShownText as text } from '~/kernel/text/toShownText';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';

/** Returns undefined for a value that cannot be displayed. */
type Clean = (value: unknown) => unknown;

const record =
  (cleans: Readonly<Record<string, Clean>>): Clean =>
  (value) =>
    isPlainObject(value) ? cleanFields(value, cleans) : undefined;

const list =
  (clean: Clean): Clean =>
  (value) =>
    Array.isArray(value) ? value.flatMap((entry) => clean(entry) ?? []) : undefined;

const cleanFields = (fields: object, cleans: Readonly<Record<string, Clean>>): object =>
  Object.fromEntries(
    Object.entries(fields).map(([key, value]) => [key, Object.hasOwn(cleans, key) ? cleans[key]!(value) : value]),
  );

const chip = record({ value: text, placeholder: text, icon: text, color: text });
const user = record({ name: text, caption: text, avatar: text });
const namedValue = record({ title: text, value: text, placeholder: text });
const picture = record({ id: text, url: text });

/** The fields that the displays read. */
const FIELDS: Readonly<Record<string, Clean>> = {
  id: (value) => (typeof value === 'string' ? value : undefined),
  title: chip,
  caption: chip,
  description: chip,
  icon: chip,
  topChip: chip,
  chips: list(chip),
  avatar: user,
  users: list(user),
  fields: list(namedValue),
  docUrl: text,
  images: record({ images: list((value) => text(value) ?? picture(value)), placeholder: text }),
};

/** Leaves out what no display could draw. A view's function may return anything, such as null for a title. */
export const cleanRow = (row: unknown): { id?: string } => (isPlainObject(row) ? cleanFields(row, FIELDS) : {});
