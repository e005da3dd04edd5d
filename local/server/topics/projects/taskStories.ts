import { ObjectType } from '~/vocabulary/ObjectType';
import { AttachmentType } from '~/vocabulary/AttachmentType';
import { EventType } from '~/vocabulary/EventType';
import { entityPath } from '../../state/entityPath.ts';
import type { StoredEvent } from '../../state/EventFeed.ts';
import { eventValue } from '../../state/eventValue.ts';
import type { Item } from '../../state/Item.ts';
import { idOf } from '../../sample/idOf.ts';
import { users } from '../../sample/people.ts';
import { categories } from '../../sample/references.ts';
import { tasks } from '../../sample/tasks.ts';
import { Topic } from '../../Topic.ts';

const HOUR_MS = 3_600_000;
const DAY_MS = 24 * HOUR_MS;
const [admin = '', orlova = '', petrov = '', clarke = ''] = users.map(({ id }) => id);

interface Story {
  task: number;
  /** What was changed later; null empties a field. */
  changes: [hoursLater: number, author: string, fields: Record<string, unknown>][];
  documents?: [hoursLater: number, author: string, name: string, type: AttachmentType][];
}

const { REPORT_WORD, REPORT_ACT, REPORT_EXCEL } = AttachmentType;

/** What has happened to the tasks that a newcomer opens first. It ends in the state that the sample shows. */
const stories: Story[] = [
  {
    task: 0,
    changes: [
      [0.2, orlova, { assignUsers: [petrov] }],
      [0.3, orlova, { categoryIds: [categories.plaster.id], important: true }],
      [1, clarke, { docTitle: 'Трещины штукатурного слоя', docNumber: 'ПП 14-2022' }],
      [1.2, clarke, { description: 'Трещина идёт от перемычки до пола, раскрытие до 1 мм' }],
      [4, orlova, { dueDate: Date.now() + 5 * DAY_MS, mailingList: [orlova, admin] }],
      [26, petrov, { proposal: 'Расшить, проклеить сеткой, зашпаклевать' }],
      [27, clarke, { description: null }],
      [28, orlova, { mailingList: [orlova] }],
      [49, petrov, { proposal: null }],
      [51, orlova, { dueDate: Date.now() + 2 * DAY_MS }],
    ],
    documents: [
      [2, orlova, 'Предписание № 14', REPORT_WORD],
      [5, clarke, 'Inspection report 7', REPORT_EXCEL],
      [52, orlova, 'Акт осмотра стены № 3', REPORT_ACT],
    ],
  },
  {
    task: 1,
    changes: [
      [1, orlova, { assignUsers: [petrov], dueDate: Date.now() - 8 * DAY_MS }],
      [150, orlova, { dueDate: Date.now() - 4 * DAY_MS }],
    ],
  },
  {
    task: 2,
    changes: [[2, orlova, { assignUsers: [petrov], location: 'Оси 3–5' }]],
    documents: [[50, petrov, 'Акт об устранении № 2', REPORT_ACT]],
  },
];

function tell({ task: index, changes, documents = [] }: Story): { items: Item[]; events: StoredEvent[] } {
  const task = tasks.find(({ id }) => id === idOf(`task ${index}`))!;
  const after = (hours: number) => Number(task.createdDate) + hours * HOUR_MS;
  const event = (eventType: EventType, item: Item, hours: number, initiator: string, fields: object): StoredEvent => ({
    id: idOf(`event ${item.id} ${hours}`),
    eventType,
    objectType: item.type,
    objectId: item.id,
    ancestry: item.ancestry,
    createDate: after(hours),
    initiator,
    changes: Object.entries(fields).map(([field, value]) => ({ field, value: eventValue(value) })),
    server: 'main',
  });
  const made = documents.map(([hours, owner, name, attachmentType]): [Item, StoredEvent] => {
    const id = idOf(`attachment ${index} ${name}`);
    const originalName = `${name}.pdf`;
    const document: Item = {
      id,
      type: ObjectType.ATTACHMENT,
      ancestry: entityPath(task),
      owner,
      createdDate: after(hours),
      uploadDate: after(hours),
      originalName,
      fileName: originalName,
      fileSize: 24_000,
      contentType: 'application/pdf',
      urlToFile: `reports/${originalName}`,
      status: 'NORMAL',
      attachmentType,
    };
    return [document, event(EventType.CREATE, document, hours, owner, { originalName })];
  });
  return {
    items: made.map(([document]) => document),
    events: [
      ...changes.map(([hours, author, fields]) => event(EventType.UPDATE, task, hours, author, fields)),
      ...made.map(([, created]) => created),
    ],
  };
}

export const taskStories = new Topic({
  sample: () => {
    const told = stories.map(tell);
    return { items: told.flatMap(({ items }) => items), events: told.flatMap(({ events }) => events) };
  },
});
