import type { RJSFSchema, UiSchema } from '@rjsf/utils';

/** The JSON type of the value of each type of field. "select" has that of its options. */
export const FIELD_TYPES: Readonly<Record<string, RJSFSchema['type']>> = {
  text: 'string',
  number: 'number',
  date: 'number',
  datetime: 'number',
  checkboxes: 'array',
  radio: 'string',
  email: 'string',
  textarea: 'string',
  checkbox: 'boolean',
  array: 'array',
  object: 'object',
  buttonSwitcher: 'string',
  user: 'array',
  attachments: 'array',
  feed: 'string',
  view: 'array',
  viewDisplay: 'array',
  forge: 'string',
  cafm: 'object',
  checklist: 'object',
};

const widget = (name: string): UiSchema => ({ 'ui:widget': name });
const field = (name: string): UiSchema => ({ 'ui:field': name });

/** What draws each type of field, unless it depends on what has been loaded. */
export const UI_ENTRIES: Readonly<Record<string, UiSchema>> = {
  date: widget('date'),
  datetime: widget('datetime'),
  checkboxes: widget('checkboxes'),
  radio: widget('radio'),
  email: widget('email'),
  text: widget('text'),
  number: widget('text'),
  textarea: widget('textarea'),
  select: widget('select'),
  buttonSwitcher: widget('buttonSwitcher'),
  attachments: field('attachments'),
  checklist: field('checklist'),
  feed: field('feed'),
};

/** Keywords that a type adds to the schema of its fields. */
export const ADDED_KEYS: Readonly<Record<string, RJSFSchema>> = {
  checkboxes: { uniqueItems: true },
  radio: { uniqueItems: true },
  email: { pattern: String.raw`^([a-zA-Z0-9_.+-]+@[a-zA-Z0-9-]+\.[a-zA-Z0-9-.]+)$` },
};
