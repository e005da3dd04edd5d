import { ObjectType } from '~/vocabulary/ObjectType';
import type { Item } from '../state/Item.ts';
import { idOf } from './idOf.ts';

const form = (code: string, title: string, scheme: object): Item => ({
  id: idOf(`form ${code}`),
  type: ObjectType.FORM,
  code,
  title,
  scheme,
  // Without a tag, no list offers the form itself.
  tags: [],
});

const letter = form('letter', 'Сопроводительное письмо', {
  required: ['recipient'],
  properties: {
    recipient: { type: 'text', title: 'Кому' },
    answerBy: { type: 'date', title: 'Ответить до' },
    isUrgent: { type: 'checkbox', title: 'Срочно' },
    reason: { type: 'textarea', title: 'Причина срочности', hidden: true },
  },
});

const summary = form('weekly-summary', 'Weekly summary', {
  required: ['week'],
  properties: {
    week: { type: 'number', title: 'Week', minimum: 1, maximum: 53 },
    remarks: { type: 'textarea', title: 'Remarks' },
  },
});

const LETTER_HOOKS = {
  viewUpdate: `({ item, form }) => {
  form.scheme.properties.reason.hidden = !item.data.isUrgent;
  return form;
}`,
  canSave: `({ item }) => ({
  value: !item.data.isUrgent || Boolean(item.data.reason),
  errorMessage: 'Укажите причину срочности.',
})`,
  onSave: `({ item, user }) => ({ ...item, data: { ...item.data, signedBy: user.name } })`,
};

const hooks = Object.entries(LETTER_HOOKS).map(([hookType, text]): Item => ({
  id: idOf(`hook letter ${hookType}`),
  type: ObjectType.HOOK,
  title: `letter: ${hookType}`,
  function: text,
  hookType,
  form: letter.id,
  tags: [],
}));

/** The lists of inspection requests offer the templates with this tag. */
const requestTag: Item = {
  id: idOf(`tag ${ObjectType.INSPECTION_REQUEST}`),
  type: ObjectType.TAG,
  title: ObjectType.INSPECTION_REQUEST,
};

/** `view` is the name of the view that offers the template. */
const template = (templateName: string, { id }: Item, view: string): Item => ({
  id: idOf(`document template ${templateName}`),
  type: ObjectType.STRAPI_REPORT_TEMPLATE,
  templateName,
  formId: id,
  location: `view/${idOf(`view ${view}`)}`,
  tags: [requestTag.id],
});

/** Documents that are made of a form and of what a screen shows. */
export const documentTemplates: Item[] = [
  ...[letter, summary, requestTag],
  ...hooks,
  template('Письмо с перечнем', letter, 'remarks'),
  template('Weekly summary', summary, 'permits'),
];
