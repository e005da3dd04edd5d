/** The types of field that a form's scheme can name. */
export const CUSTOM_JSON_FORM_TYPE = {
  OBJECT: 'object',
  TEXT: 'text',
  NUMBER: 'number',
  DATE: 'date',
  DATETIME: 'datetime',
  CHECKBOXES: 'checkboxes',
  RADIO: 'radio',
  EMAIL: 'email',
  TEXTAREA: 'textarea',
  USER: 'user',
  CHECKBOX: 'checkbox',
  ARRAY: 'array',
  STATUS: 'status',
  SELECT: 'select',
  BUTTON_SWITCHER: 'buttonSwitcher',
  DICTIONARY: 'dictionary',
  FORGE: 'forge',
  CAFM: 'cafm',
  ATTACHMENTS: 'attachments',
  VIEW: 'view',
  FEED: 'feed',
  VIEW_DISPLAY: 'viewDisplay',
  CHECKLIST: 'checklist',
} as const;

export type CustomJsonFormType = (typeof CUSTOM_JSON_FORM_TYPE)[keyof typeof CUSTOM_JSON_FORM_TYPE];

/** The types that the items of a list can have. */
export const CUSTOM_JSON_FORM_ITEMS_TYPE = {
  TEXT: 'text',
  DATE: 'date',
  DATETIME: 'datetime',
  CHECKBOXES: 'checkboxes',
  RADIO: 'radio',
  EMAIL: 'email',
  TEXTAREA: 'textarea',
  USER: 'user',
  CHECKBOX: 'checkbox',
  FEED: 'feed',
} as const;
