import { ObjectType } from '~/vocabulary/ObjectType';
import type { Item } from '../state/Item.ts';
import { daysAgo } from './daysAgo.ts';
import { idOf } from './idOf.ts';
import { remarkForm, remarkItems } from './remarks.ts';

const START = daysAgo(2, 8);
const DAY_MS = 24 * 3_600_000;

/** Short rows, for a list inside a form. Its pages have the app's own size. */
const remarkView: Item = {
  id: idOf('view remarks-in-form'),
  type: ObjectType.VIEW,
  title: 'Замечания',
  class: 'List',
  query: { type: ObjectType.FORM_INSTANCE, where: { formId: remarkForm.id } },
  map: `({ id, title, data }) => ({
  id,
  title: { value: title, placeholder: 'Без описания' },
  description: { value: _.map(data.floor, 'title').join(', ') },
  icon: { value: 'Error', color: { critical: 'error.main', major: 'warning.500', minor: 'grey.500' }[data.severity] },
})`,
  settings: { emptyList: { nothingFound: { subtitle: 'Замечаний нет' } } },
  forCreate: { type: ObjectType.FORM_INSTANCE, formId: remarkForm.id },
  filters: [{ type: 'text', title: 'Что не так', placeholder: 'Что не так', params: { title: '' } }],
};

const form: Item = {
  id: idOf('form floor-acceptance'),
  type: ObjectType.FORM,
  code: 'floor-acceptance',
  title: 'Приёмка этажа',
  tags: [idOf('tag customForm')],
  scheme: {
    required: ['place'],
    properties: {
      place: { type: 'text', title: 'Что принимается' },
      remarks: {
        type: 'view',
        title: 'Замечания',
        description: 'Замечания к приёмке',
        viewId: remarkView.id,
        multiple: true,
        canCreate: true,
        autoUpdate: true,
        fields: ['title', 'data.status'],
        initData: { data: { severity: 'major' } },
      },
      permit: {
        type: 'view',
        title: 'Наряд-допуск',
        description: 'Наряды-допуски',
        viewId: idOf('view permits'),
        fields: ['title'],
        variables: { 'data.kind': 'height' },
      },
      severity: {
        type: 'buttonSwitcher',
        title: 'Показать открытые замечания',
        enum: ['critical', 'major', 'minor'],
        enumNames: ['Критичные', 'Существенные', 'Мелкие'],
      },
      opened: { type: 'viewDisplay', viewId: remarkView.id, title: 'Открытые замечания на объекте' },
    },
  },
};

const HOOKS = {
  onChange: '({ item }) => ({ ...item, title: item.data.place })',
  viewUpdate: `({ item, form }) => {
  const { severity } = item.data;
  form.scheme.properties.opened.variables = { 'data.status': 'opened', ...(severity && { 'data.severity': severity }) };
  return form;
}`,
};

const hooks = Object.entries(HOOKS).map(([hookType, text]): Item => ({
  id: idOf(`hook floor-acceptance ${hookType}`),
  type: ObjectType.HOOK,
  title: `floor-acceptance: ${hookType}`,
  function: text,
  hookType,
  form: form.id,
  tags: [],
}));

const remarks = remarkItems.filter(({ formId }) => formId === remarkForm.id);

const acceptance = (number: number, place: string, linked: readonly Item[]): Item => ({
  id: idOf(`instance floor-acceptance ${number}`),
  type: ObjectType.FORM_INSTANCE,
  formId: form.id,
  title: place,
  data: { place, remarks: linked.map(({ id, title }) => ({ id, title, data: { status: 'opened' } })) },
  reviewers: [],
  isArchived: false,
  relationsData: {},
  createdDate: START + number * DAY_MS,
});

/** Forms that link to items of views. */
export const acceptanceItems: Item[] = [
  ...[remarkView, form, ...hooks],
  acceptance(0, 'Корпус 1, 2 этаж', remarks.slice(20, 40)),
  acceptance(1, 'Корпус 1, 3 этаж', remarks.slice(40, 42)),
];
