import { defineNamespace } from '~/i18n/defineNamespace';
import type { ScreenText } from '~/i18n/Words';

/** The name of the namespace of the organisation's forms. */
export const TRANSLATOR_NAMESPACE_CUSTOM_FORM = 'customForm';

/** What is wrong with a field is told in Russian in both languages. */
const error = (text: ScreenText[0]): ScreenText => [text, null];
const limit = error('Должно быть {{comparison}} {{count}}');

/** By the keyword of the schema that the value breaks. */
export const errorTexts = {
  additionalItems: error([
    'Должно иметь не более, чем {{count}} элемент',
    'Должно иметь не более, чем {{count}} элемента',
    'Должно иметь не более, чем {{count}} элементов',
  ]),
  additionalProperties: error('Не должно иметь дополнительные поля'),
  anyOf: error('Должно соответствовать одной их схем в "anyOf"'),
  const: error('Должно быть равно заданному значению'),
  contains: error('Должно содержать значение соответствующее схеме'),
  emailWrongFormat: error('Ошибка формата email'),
  enum: error('Должно быть равен одному из значений из списка'),
  exclusiveMaximum: limit,
  exclusiveMinimum: limit,
  format: error('Должно соответствовать формату {{format}}'),
  maxItems: error('Должно иметь не более, чем {{count}} элемент'),
  maxLength: error([
    'Должно быть не длиннее, чем {{count}} символ',
    'Должно быть не длиннее, чем {{count}} символа',
    'Должно быть не длиннее, чем {{count}} символов',
  ]),
  maxProperties: error([
    'Должно иметь не более, чем {{count}} поле',
    'Должно иметь не более, чем {{count}} поля',
    'Должно иметь не более, чем {{count}} полей',
  ]),
  maximum: limit,
  minItems: error('Должно иметь не менее, чем {{count}} элемент'),
  minLength: error([
    'Должно быть не короче, чем {{count}} символ',
    'Должно быть не короче, чем {{count}} символа',
    'Должно быть не короче, чем {{count}} символов',
  ]),
  minProperties: error([
    'Должно иметь не менее, чем {{count}} поле',
    'Должно иметь не менее, чем {{count}} поля',
    'Должно иметь не менее, чем {{count}} полей',
  ]),
  minimum: limit,
  multipleOf: error('Должно быть кратным {{multipleOf}}'),
  not: error('Должно не соответствовать схеме в "not"'),
  oneOf: error('Должно соответствовать в точности одной схемe в "oneOf"'),
  pattern: error('Должно соответствовать образцу "{{pattern}}"'),
  required: error('Поле обязательно для заполнения'),
  type: error('Должно быть {{type}}'),
  uniqueItems: error('Не должно иметь повторяющихся элементов (элементы {{j}} и {{i}} идентичны)'),
};

/** What `error.type` asks for, by the type of the schema. */
export const typeNames: Readonly<Record<string, string>> = {
  string: 'текстом',
  number: 'числом',
  integer: 'целым числом',
  boolean: '"да" или "нет"',
  array: 'списком',
  object: 'группой значений',
};

export const words = defineNamespace(TRANSLATOR_NAMESPACE_CUSTOM_FORM, {
  selectUser: { userNamePlaceholder: ['Введите имя пользователя', null] },
  selectDictionary: { placeholder: ['Выберите значение', null] },
  selectStatus: { placeholder: ['Выберите статус', null] },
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
});
