import { Hono } from 'hono';
import { ObjectType } from '~/vocabulary/ObjectType';
import { entityTypes } from '../entityTypes.ts';
import type { Env } from '../Env.ts';
import type { Item } from '../Item.ts';
import { newId } from '../newId.ts';
import { changesOf, createItem, existingItems } from '../resource.ts';
import { Topic } from '../Topic.ts';

const attachmentType = entityTypes.get(ObjectType.ATTACHMENT)!;
const documentType = entityTypes.get(ObjectType.DOCUMENT)!;

/** Files arrive here; their records are made with them. PUT brings what is attached to an element, POST free documents. */
const routes = new Hono<Env>()
  .put('/', async (c) => {
    const { id = newId(), parentId, parentType, ...query } = c.req.query();
    const isForm = c.req.header('content-type')?.startsWith('multipart/');
    const file = isForm
      ? ((await c.req.formData()).get('file') as File)
      : decodeFile((await c.req.json<{ file: string }>()).file);
    const originalName = query.originalName ?? file.name;
    existingItems(c, attachmentType, 'create', [id]);
    const path = `attachments/${id}/${newId()}`;
    await c.var.space.files.put(path, file);
    const isPicture = file.type.startsWith('image/');
    const fields = {
      originalName,
      fileName: originalName,
      fileSize: file.size,
      contentType: file.type,
      uploadDate: Date.now(),
      urlToFile: path,
      urlToThumbnail: isPicture ? path : undefined,
      status: 'NORMAL',
    };
    const present = c.var.space.items.get(ObjectType.ATTACHMENT, id);
    const saved: Item = present
      ? changesOf(c).update(present, { ...present, ...fields })
      : createItem(c, attachmentType, {
          ...fields,
          id,
          parentId,
          parentType,
          attachmentType: 'OTHER',
          latitude: query.latitude && Number(query.latitude),
          longitude: query.longitude && Number(query.longitude),
        });
    return c.json({ ...saved, response: saved.id });
  })
  .post('/:url{url}?', async (c) => {
    const form = await c.req.formData();
    const record = JSON.parse(form.get('createDocument') as string) as Partial<Item>;
    const file = form.get('file') as File | null;
    const url = file ? `documents/${newId()}` : (JSON.parse(form.get('fileUrl') as string) as string);
    if (file) await c.var.space.files.put(url, file);
    const fields = { size: file?.size, originalFileName: file?.name, url, status: 'NORMAL' };
    return c.json(createItem(c, documentType, { ...record, ...fields }));
  });

export const attachment = new Topic({ main: { '/attachment': routes } });

/** A data address, or bare base64 text. */
function decodeFile(text: string): File {
  const [, type = 'image/jpeg', content = text] = /^data:([^;,]*)[^,]*,(.*)$/s.exec(text) ?? [];
  return new File([Buffer.from(content, 'base64')], 'photo.jpeg', { type });
}
