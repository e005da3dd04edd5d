import { defineNamespace } from '~/i18n/defineNamespace';
import type { ScreenText } from '~/i18n/Words';

/** The name of the namespace of the organisation's forms. */
export const TRANSLATOR_NAMESPACE_CUSTOM_FORM = 'customForm';

const limit: ScreenText = ['Должно быть {{comparison}} {{count}}', 'Must be {{comparison}} {{count}}'];

/** What is wrong with a field, by the keyword of the schema that the value breaks. */
export const errorTexts = {
  additionalItems: [
    [
      'Должно иметь не более, чем {{count}} элемент',
      'Должно иметь не более, чем {{count}} элемента',
      'Должно иметь не более, чем {{count}} элементов',
    ],
    ['Must have at most {{count}} item', 'Must have at most {{count}} items'],
  ],
  additionalProperties: ['Не должно иметь дополнительные поля', 'Must not have additional fields'],
  anyOf: ['Должно соответствовать одной их схем в "anyOf"', 'Must match one of the schemas in "anyOf"'],
  const: ['Должно быть равно заданному значению', 'Must equal the given value'],
  contains: ['Должно содержать значение соответствующее схеме', 'Must contain a value that matches the schema'],
  emailWrongFormat: ['Ошибка формата email', 'This is not an email address'],
  enum: ['Должно быть равен одному из значений из списка', 'Must be one of the values in the list'],
  exclusiveMaximum: limit,
  exclusiveMinimum: limit,
  format: ['Должно соответствовать формату {{format}}', 'Must have the format {{format}}'],
  maxItems: [
    'Должно иметь не более, чем {{count}} элемент',
    ['Must have at most {{count}} item', 'Must have at most {{count}} items'],
  ],
  maxLength: [
    [
      'Должно быть не длиннее, чем {{count}} символ',
      'Должно быть не длиннее, чем {{count}} символа',
      'Должно быть не длиннее, чем {{count}} символов',
    ],
    ['Must have at most {{count}} character', 'Must have at most {{count}} characters'],
  ],
  maxProperties: [
    [
      'Должно иметь не более, чем {{count}} поле',
      'Должно иметь не более, чем {{count}} поля',
      'Должно иметь не более, чем {{count}} полей',
    ],
    ['Must have at most {{count}} field', 'Must have at most {{count}} fields'],
  ],
  maximum: limit,
  minItems: [
    'Должно иметь не менее, чем {{count}} элемент',
    ['Must have at least {{count}} item', 'Must have at least {{count}} items'],
  ],
  minLength: [
    [
      'Должно быть не короче, чем {{count}} символ',
      'Должно быть не короче, чем {{count}} символа',
      'Должно быть не короче, чем {{count}} символов',
    ],
    ['Must have at least {{count}} character', 'Must have at least {{count}} characters'],
  ],
  minProperties: [
    [
      'Должно иметь не менее, чем {{count}} поле',
      'Должно иметь не менее, чем {{count}} поля',
      'Должно иметь не менее, чем {{count}} полей',
    ],
    ['Must have at least {{count}} field', 'Must have at least {{count}} fields'],
  ],
  minimum: limit,
  multipleOf: ['Должно быть кратным {{multipleOf}}', 'Must be a multiple of {{multipleOf}}'],
  not: ['Должно не соответствовать схеме в "not"', 'Must not match the schema in "not"'],
  oneOf: ['Должно соответствовать в точности одной схемe в "oneOf"', 'Must match exactly one schema in "oneOf"'],
  pattern: ['Должно соответствовать образцу "{{pattern}}"', 'Must match the pattern "{{pattern}}"'],
  required: ['Поле обязательно для заполнения', 'This field is required'],
  type: ['Должно быть {{type}}', 'Must be {{type}}'],
  uniqueItems: [
    'Не должно иметь повторяющихся элементов (элементы {{j}} и {{i}} идентичны)',
    'Must not repeat an item (items {{j}} and {{i}} are the same)',
  ],
} satisfies Record<string, ScreenText>;

/** What `error.type` asks for, by the type of the schema. */
export const typeNames = {
  string: ['текстом', 'a text'],
  number: ['числом', 'a number'],
  integer: ['целым числом', 'a whole number'],
  boolean: ['"да" или "нет"', '"yes" or "no"'],
  array: ['списком', 'a list'],
  object: ['группой значений', 'a group of values'],
} satisfies Record<string, ScreenText>;

export const words = defineNamespace(TRANSLATOR_NAMESPACE_CUSTOM_FORM, {
  selectUser: { userNamePlaceholder: ['Введите имя пользователя', 'Enter a user name'] },
  selectDictionary: { placeholder: ['Выберите значение', 'Select a value'] },
  selectStatus: { placeholder: ['Выберите статус', 'Select a status'] },
  selectObject: ['Выбрать объект на BIM-модели', 'Select object on BIM-model'],
  selectObjectError: [
    'Выбор объектов на BIM-модели недоступен в оффлайне. Чтобы выбрать объект подключитесь к Интернету.',
    'The selection of objects on the BIM-model is not available offline. To select an object, connect to the Internet.',
  ],
  cafm: {
    selectDrawing: ['Выберите чертеж', 'Select drawing'],
    replaceDrawing: [
      'Коллега выбрал здесь другой чертеж. Заменить его вашим?',
      'A colleague has chosen another drawing here. Replace it with yours?',
    ],
  },
  selectModel: ['Выберите модель', 'Select model'],
  option: ['Вариант {{number}}', 'Option {{number}}'],
  enterNumber: ['Введите число', 'Enter a number'],
  cannotBeShown: ['Форму нельзя показать', 'The form cannot be shown'],
  checkErrors: ['Проверьте корректность заполнения полей', 'Check if the fields are filled in correctly'],
  error: errorTexts,
  typeName: typeNames,
  or: ['или', 'or'],
});
