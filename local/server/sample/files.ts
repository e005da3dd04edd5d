import { entityPath } from '../state/entityPath.ts';
import type { Item } from '../state/Item.ts';
import { idOf } from './idOf.ts';
import { users } from './people.ts';
import { tasks } from './tasks.ts';

const DAY_MS = 86_400_000;

const [, orlova, petrov, clarke] = users.map(({ id }) => id);
const waterproofing = tasks.find(({ id }) => id === idOf('task 10'))!;

function makeFile(owner: string | undefined, originalName: string, daysAgo: number, more: object): Item {
  const date = Date.now() - daysAgo * DAY_MS;
  return {
    id: idOf(`file ${originalName}`),
    type: 'attachment',
    ancestry: entityPath(waterproofing),
    owner,
    createdDate: date,
    uploadDate: date,
    originalName,
    fileName: originalName,
    fileSize: 240_000,
    status: 'NORMAL',
    attachmentType: 'OTHER',
    ...more,
  };
}

/** One file of each kind that a list of files tells apart, all of one task. */
export const files: Item[] = [
  makeFile(orlova, 'Акт скрытых работ № 14.pdf', 9, {
    urlToFile: 'files/Акт скрытых работ № 14.pdf',
    contentType: 'application/pdf',
  }),
  makeFile(petrov, 'Ведомость гидроизоляции.xlsx', 8, { urlToFile: 'files/Ведомость гидроизоляции.xlsx' }),
  makeFile(petrov, 'Мастика, слой 2.png', 7, {
    urlToFile: 'photos/bricks-7.png',
    urlToThumbnail: 'photos/bricks-7-small.png',
    contentType: 'image/png',
    latitude: 55.7512,
    longitude: 37.6184,
    address: 'Москва, Речная набережная, 4',
  }),
  makeFile(orlova, 'Фундаментная плита, общий вид.png', 5, {
    urlToFile: 'photos/tiles-9-large.png',
    urlToThumbnail: 'photos/tiles-9-small.png',
    contentType: 'image/png',
    fileSize: 409_345,
  }),
  makeFile(clarke, 'Acceptance.mp4', 1, { status: 'CREATE' }),
  makeFile(clarke, 'Joint.png', 2, { status: 'BROKEN', contentType: 'image/png' }),
  makeFile(petrov, 'Мастика, слой 1.png', 12, {
    urlToFile: 'photos/bricks-8.png',
    urlToThumbnail: 'photos/bricks-8-small.png',
    contentType: 'image/png',
    archivedDate: Date.now() - 6 * DAY_MS,
    archiveInitiator: orlova,
  }),
];
