import { ObjectType } from '~/vocabulary/ObjectType';
import type { Item } from '../state/Item.ts';
import { daysAgo } from './daysAgo.ts';
import { idOf } from './idOf.ts';
import { users } from './people.ts';

const MINUTE_MS = 60_000;
const HOUR_MS = 60 * MINUTE_MS;
const DAY_MS = 24 * HOUR_MS;
const [, orlova, petrov, clarke] = users.map(({ id }) => id);

const question: Item = {
  id: idOf('form question'),
  type: ObjectType.FORM,
  code: 'question',
  title: 'Вопрос проектировщику',
  tags: [idOf('tag customForm')],
  scheme: {
    required: ['subject'],
    properties: {
      subject: { type: 'text', title: 'Вопрос' },
      answerBy: { type: 'date', title: 'Ответить до' },
      talk: { type: 'feed', title: 'Лента' },
    },
  },
};

const hook = (hookType: string, text: string): Item => ({
  id: idOf(`hook question ${hookType}`),
  type: ObjectType.HOOK,
  title: `question: ${hookType}`,
  function: text,
  hookType,
  form: question.id,
  tags: [],
});

/** Each question gets a feed of its own, named by its id. */
const hooks = [
  hook('onCreate', `({ item, initData }) => ({ ...item, data: { ...initData, ...item.data, talk: item.id } })`),
  hook('onChange', `({ item }) => ({ ...item, title: item.data.subject })`),
];

const makeQuestion = (subject: string, days: number): Item => {
  const id = idOf(`question ${subject}`);
  return {
    id,
    type: ObjectType.FORM_INSTANCE,
    formId: question.id,
    title: subject,
    data: { subject, talk: id },
    owner: orlova,
    reviewers: [],
    isArchived: false,
    relationsData: {},
    createdDate: Date.now() - days * DAY_MS,
  };
};

const nodeQuestion = makeQuestion('Примыкание кровли к парапету: высота заведения ковра', 3);
const liftQuestion = makeQuestion('Отметка низа лифтовой шахты', 1);

const photo: Item = {
  id: idOf('document parapet'),
  type: ObjectType.DOCUMENT,
  ancestry: '/',
  name: 'Парапет.png',
  originalFileName: 'Парапет.png',
  url: 'photos/bricks-11.png',
  size: 412_000,
  status: 'UPLOADED',
  owner: petrov,
  createdDate: Date.now() - 2 * DAY_MS,
};

type Line = [author: string | undefined, text: string, kind?: 'message' | 'link'];

/** The server itself writes the lines without an author. */
const DAYS: readonly Line[][] = [
  [
    [undefined, 'Вопрос создан: Марина Орлова'],
    [orlova, 'В узле 7 ковёр заведён на 250 мм, в ведомости указано 300. Какая высота верна?'],
    [petrov, 'На секции А уже сделали 250, переделывать не хотелось бы.'],
    [orlova, 'Пока не продолжаем, ждём ответа.'],
    [clarke, 'The roofing standard asks for 300 mm above the finished surface.'],
    [petrov, 'Понял. Тогда на секции А добавим полосу.'],
    [orlova, 'Сколько метров?'],
    [petrov, '46 погонных.'],
  ],
  [
    [petrov, 'Рулоны есть, клей закончился. Заказал на завтра.'],
    [clarke, 'https://standards.example/roofing?section=7.2', 'link'],
    [orlova, 'Спасибо. Раздел 7.2 относится и к вентшахтам?'],
    [clarke, 'Yes, to every upstand.'],
    [orlova, 'Значит, и шахты проверяем.'],
    [petrov, 'Три шахты, две уже закрыты фартуком.'],
    [orlova, 'Вскрываем одну и смотрим.'],
    [petrov, 'Вскрыли: 280 мм.'],
    [clarke, 'That one needs a strip too.'],
  ],
  [
    [undefined, 'Срок ответа перенесён на два дня'],
    [petrov, 'Клей привезли, начинаем с парапета по оси 4.'],
    [orlova, 'Фото до и после, пожалуйста.'],
    [petrov, photo.id],
    [clarke, 'Looks good. Please keep the overlap at 100 mm.'],
    [petrov, 'Держим 120.'],
    [orlova, 'Проектировщик подтвердил 300 мм, лист заменят.'],
    [undefined, 'Ответ получен'],
  ],
];

const posts = DAYS.flatMap((lines, day) =>
  lines.map(([authorId, text, kind = 'message'], index): Item => {
    const isPhoto = text === photo.id;
    return {
      id: idOf(`post ${day} ${index}`),
      type: ObjectType.FEED,
      feedId: nodeQuestion.id,
      groupId: null,
      authorId,
      kind: isPhoto ? 'file' : kind,
      body: isPhoto ? { attachments: [text] } : { [kind]: text },
      isSystem: !authorId,
      createdDate: daysAgo(DAYS.length - day, 6) + index * 17 * MINUTE_MS,
    };
  }),
);

/** A form whose copies are each talked about in a feed, with one feed of 25 posts over three days. */
export const feeds: Item[] = [question, ...hooks, nodeQuestion, liftQuestion, photo, ...posts];
