import { Hono, type Context } from 'hono';
import { EventType } from '~/vocabulary/EventType';
import { ObjectType } from '~/vocabulary/ObjectType';
import { SHEET_SIZE, sheetKinds } from '../../../sheets/sheetKinds.ts';
import { convertPicture } from '../../pictures/convertPicture.ts';
import { copyTree } from '../../state/copyTree.ts';
import { entityPath } from '../../state/entityPath.ts';
import { entityTypes } from '../../entityTypes.ts';
import type { Env } from '../../Env.ts';
import type { Item } from '../../state/Item.ts';
import { newId } from '../../state/newId.ts';
import { Refusal } from '../../http/Refusal.ts';
import { formBody, jsonBody, type Upload, uploadedFile } from '../../http/requestBody.ts';
import { changesOf, createItem, existingItems } from '../../http/resource.ts';
import { shape } from '../../state/shape.ts';
import { Topic } from '../../Topic.ts';

const { PROJECT, FOLDER, PLAN, SHEET, SHEET_RELATION } = ObjectType;
const planType = entityTypes.get(PLAN)!;

/** Long enough to see that a plan is being converted. */
const CONVERSION_MS = 1500;

const routes = new Hono<Env>()
  .post('/', async (c) => {
    const file = await uploadedFile(c);
    const parentId = shape.text((await formBody(c)).get('folderId'), 'folderId');
    return c.json(addPlan(c, parentId, file));
  })
  .post('/:id/version', async (c) => c.json(await replaceFile(c)))
  .post('/copy', async (c) => {
    const { source, destination } = await jsonBody(c, shape.record({ source: shape.texts, destination: shape.texts }));
    const { items } = c.var.space;
    for (const each of existingItems(c, planType, 'read', source)) {
      for (const parent of destination.map((id) => findPlace(c, id))) {
        const [copy, ...below] = copyTree(items, each, entityPath(parent), [SHEET, SHEET_RELATION]);
        if (!c.var.rights.can('create', planType, copy!)) throw Refusal.forbidden();
        for (const item of below) items.put(item);
        changesOf(c).create(copy!, EventType.CLONE);
      }
    }
    return c.json(true);
  });

/** Makes a plan of a file. Its sheets come a moment later. */
export function addPlan(c: Context<Env>, parentId: string, file: Upload): Item {
  const parent = findPlace(c, parentId);
  const source = `plans/${newId()}`;
  const created = createItem(c, planType, {
    name: file.name.replace(/\.\w+$/, ''),
    originalFileName: file.name,
    source,
    status: 'CREATE',
    version: '1',
    genplan: false,
    parentId: parent.id,
    parentType: parent.type,
  });
  c.var.space.files.put(source, file);
  setTimeout(() => void convert(c, source, file), CONVERSION_MS).unref();
  return created;
}

/** A new drawing of a plan that exists. Its sheets stay, with other files. */
async function replaceFile(c: Context<Env>): Promise<Item> {
  const { items, files } = c.var.space;
  const [known] = existingItems(c, planType, 'update', [c.req.param('id')!]);
  const file = await uploadedFile(c);
  const source = `plans/${newId()}`;
  files.put(source, file);
  const fields = { source, originalFileName: file.name, status: 'UPDATE' };
  const updated = changesOf(c).update(known!, { ...known!, ...fields });
  setTimeout(async () => {
    const folder = `sheets/${newId()}`;
    const size = await convertPicture(files, folder, file);
    for (const current of plansOf(c, source)) {
      const version = String(Number(current.version) + 1);
      for (const sheet of items.childrenOf(current, SHEET)) {
        const kind = /[a-z]+-/.exec(String(sheet.urlConverted))?.[0] ?? '';
        const urlConverted = size ? folder : `sheets/${kind}${newId()}`;
        changesOf(c).update(sheet, { ...sheet, version, urlConverted, size: size ?? SHEET_SIZE });
      }
      changesOf(c).update(current, { ...current, version, status: 'NORMAL' });
    }
  }, CONVERSION_MS).unref();
  return updated;
}

export const plan = new Topic({ main: { '/plan': routes } });

function findPlace(c: Context<Env>, id: string): Item {
  const { items } = c.var.space;
  const place = items.get(FOLDER, id) ?? items.get(PROJECT, id);
  if (!place) throw Refusal.missing();
  return place;
}

/** An empty file cannot be converted. */
async function convert(c: Context<Env>, source: string, file: Upload): Promise<void> {
  const { items, faults, files } = c.var.space;
  await faults.awaitTurn(faults.take('CONVERT', '/plan'), 'CONVERT', '/plan');
  const urlConverted = `sheets/${newId()}`;
  const size = await convertPicture(files, urlConverted, file);
  for (const created of plansOf(c, source)) {
    if (!file.content.length) {
      changesOf(c).update(created, { ...created, status: 'ERROR' });
      continue;
    }
    items.put({
      id: newId(),
      type: SHEET,
      ancestry: entityPath(created),
      name: created.name,
      position: 1,
      status: 'NORMAL',
      size: size ?? SHEET_SIZE,
      options: { displayUnits: 'm', planUnits: 'mm', scale: sheetKinds.offices.mmPerUnit },
      urlConverted,
      version: created.version,
      owner: created.owner,
      createdDate: Date.now(),
    });
    items.put({ ...created, status: 'NORMAL' });
    changesOf(c).announce(EventType.CONVERSION_FINISH, created, { status: 'NORMAL' });
  }
}

/** The plan that still has this file, and the copies that were made of it while the file was being converted. */
const plansOf = (c: Context<Env>, source: string): Item[] =>
  c.var.space.items.ofType(PLAN).filter((plan) => plan.source === source);
