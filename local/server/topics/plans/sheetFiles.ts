import { Hono } from 'hono';
import { ObjectType } from '~/vocabulary/ObjectType';
import { damageSheet, loseFiles } from '../../../sheets/damageSheet.ts';
import { draftCafmFloor, draftSheet } from '../../../sheets/draftSheet.ts';
import { makeThumbnail } from '../../../sheets/makeThumbnail.ts';
import { packSheet } from '../../../sheets/packSheet.ts';
import { type SheetKind, sheetKinds } from '../../../sheets/sheetKinds.ts';
import type { Env } from '../../Env.ts';
import { hostileAnswers } from '../../hostileAnswers.ts';
import { Refusal } from '../../http/Refusal.ts';
import { Topic } from '../../Topic.ts';

/** The files of a large floor take 15 MB for each thousand rooms. */
const MOST_ROOMS = 5000;
const KEPT_FOLDERS = 12;
/** Drawings of buildings come in small files, because hosts load single layers of them. */
const CAFM_CHUNK = 500;

const TYPES: Readonly<Record<string, string>> = { json: 'application/json', svg: 'image/svg+xml', png: 'image/png' };

type Folder = ReadonlyMap<string, string | Uint8Array<ArrayBuffer>>;

/** Shared by all spaces: a name and a title always give the same files. */
const folders = new Map<string, Folder>();

function makeFolder(name: string, title?: string): Folder {
  const [first = '', second] = name.split('-');
  const isRussian = name.split('-').includes('ru');
  const kind = Object.hasOwn(sheetKinds, first) ? (first as SheetKind) : 'offices';
  const rooms = first === 'rooms' && Math.min(MOST_ROOMS, Number(second));
  const draft =
    first === 'cafm'
      ? draftCafmFloor(`${isRussian ? 'Этаж' : 'Floor'} ${second}`, Number(second) || 1)
      : draftSheet(rooms || kind, title ?? sheetKinds[kind].title[isRussian ? 0 : 1]);
  const thumbnail = makeThumbnail(draft);
  if (name.includes('damaged')) damageSheet(draft);
  // Statuses and tasks refer to an object by its id alone.
  for (const { record } of draft.objects) record.id = `${name}-${record.id}`;
  const files = packSheet(draft, first === 'cafm' ? CAFM_CHUNK : undefined);
  loseFiles(files, name);
  return new Map([...(files as Folder), ['/thumbnail.png', thumbnail]]);
}

/**
 * The folders of converted sheets. That of an uploaded picture is stored. The others are drawn when they are first
 * asked for, and the name says what: a kind of `sheetKinds`, "rooms-<count>" for a floor of any size, "cafm-<level>"
 * for one with the data of facility management, "damaged", also as "cafm-1-damaged"; anything else, such as an uploaded
 * PDF, is a floor of offices. At the end, "-incomplete", "-busy" and "-lost" leave out a chunk, put a message in its
 * place, or leave out the manifest.
 */
const routes = new Hono<Env>().use(hostileAnswers).get('/:folder/:file{.+}', (c) => {
  const { folder: name, file } = c.req.param();
  const converted = c.var.space.files.get(`sheets/${name}/${file}`);
  if (converted) return c.body(converted.content, 200, { 'Content-Type': converted.type });
  const sheet = c.var.space.items
    .ofType(ObjectType.SHEET)
    .find(({ urlConverted }) => urlConverted === `sheets/${name}`);
  const title = sheet?.name as string | undefined;
  const key = `${name} ${title}`;
  const folder = folders.get(key) ?? makeFolder(name, title);
  folders.delete(key);
  folders.set(key, folder);
  if (folders.size > KEPT_FOLDERS) folders.delete(folders.keys().next().value!);

  const content = folder.get(`/${file}`);
  if (content === undefined) throw Refusal.missing();
  return new Response(content, { headers: { 'Content-Type': TYPES[file.split('.').at(-1)!]! } });
});

export const sheetFiles = new Topic({ open: { '/storage/sheets': routes } });
