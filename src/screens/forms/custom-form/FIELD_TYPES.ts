import type { RJSFSchema, UiSchema } from '@rjsf/utils';
import type { CustomJsonFormType } from './CUSTOM_JSON_FORM_TYPE';
import type { FieldName } from './getCustomFields';
import type { WidgetName } from './getCustomWidgets';

/** The JSON type of the value of each type of field, or null if `getParsedSchema` finds it out. */
export const FIELD_TYPES: Readonly<Record<CustomJsonFormType, RJSFSchema['type'] | null>> = {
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
  select: null,
  buttonSwitcher: 'string',
  user: 'array',
  dictionary: null,
  attachments: 'array',
  feed: 'string',
  view: 'array',
  viewDisplay: 'array',
  forge: 'string',
  cafm: 'object',
  checklist: 'object',
  status: ['string', 'number'],
};

const widget = (name: WidgetName): UiSchema => ({ 'ui:widget': name });
const field = (name: FieldName): UiSchema => ({ 'ui:field': name });

/** What draws each type of field, or null for the renderer. `CustomFormUIController` adds what they choose from. */
export const UI_ENTRIES = {
  text: widget('text'),
  number: widget('text'),
  date: widget('date'),
  datetime: widget('datetime'),
  checkboxes: widget('checkboxes'),
  radio: widget('radio'),
  email: widget('email'),
  textarea: widget('textarea'),
  checkbox: null,
  array: null,
  object: null,
  select: widget('select'),
  buttonSwitcher: widget('buttonSwitcher'),
  user: field('user'),
  // Each dictionary has an entry under its own name.
  dictionary: null,
  attachments: field('attachments'),
  feed: field('feed'),
  view: field('view'),
  viewDisplay: field('viewDisplay'),
  forge: field('forge'),
  cafm: field('cafm'),
  checklist: field('checklist'),
  status: field('status'),
} satisfies Record<CustomJsonFormType, UiSchema | null>;

/** Keywords that a type adds to the schema of its fields. */
export const ADDED_KEYS: Readonly<Record<string, RJSFSchema>> = {
  checkboxes: { uniqueItems: true },
  radio: { uniqueItems: true },
  email: { pattern: String.raw`^([a-zA-Z0-9_.+-]+@[a-zA-Z0-9-]+\.[a-zA-Z0-9-.]+)$` },
};
