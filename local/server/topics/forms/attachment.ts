import { Hono } from 'hono';
import { ObjectType } from '~/vocabulary/ObjectType';
import { entityTypes } from '../../entityTypes.ts';
import type { Env } from '../../Env.ts';
import type { Item } from '../../state/Item.ts';
import { newId } from '../../state/newId.ts';
import { formBody, jsonBody, jsonField, uploadedFile, type Upload } from '../../http/requestBody.ts';
import { changesOf, createItem, existingItems } from '../../http/resource.ts';
import { readPicture } from '../../pictures/readPicture.ts';
import { files } from '../../sample/files.ts';
import { shape } from '../../state/shape.ts';
import { Topic } from '../../Topic.ts';

const attachmentType = entityTypes.get(ObjectType.ATTACHMENT)!;
const documentType = entityTypes.get(ObjectType.DOCUMENT)!;

/** A smaller picture is its own thumbnail. */
const LARGE_BYTES = 300_000;

const DUPLICATE = 192;
const TASK_DELETED = 144;

/** The phone's transfers read no other refusals. */
const refusal = (code: number) => ({ error: true, code, message: 'Refused' });

/**
 * PUT uploads an attachment of an element, POST a free document. The file is stored after its record, so that a refused
 * upload leaves nothing behind.
 */
const routes = new Hono<Env>()
  .put('/', async (c) => {
    const { id = newId(), parentId, parentType, ...query } = c.req.query();
    const isForm = c.req.header('content-type')?.startsWith('multipart/');
    const file = isForm
      ? await uploadedFile(c)
      : decodeFile((await jsonBody(c, shape.record({ file: shape.text }))).file);
    const small = file.content.length > LARGE_BYTES ? (await readPicture(file))?.small : undefined;
    const originalName = query.originalName ?? file.name;
    const [present] = existingItems(c, attachmentType, 'create', [id]);
    // Only a new attachment comes with its parent, so this one has arrived before.
    if (present && parentId) return c.json(refusal(DUPLICATE));
    const parent = c.var.space.items.get(parentType ?? '', parentId ?? '');
    if (parent && c.var.space.items.isArchived(parent)) return c.json(refusal(TASK_DELETED));
    // The app knows by the address whether it is a picture.
    const path = `attachments/${id}/${newId()}${extensionOf(originalName)}`;
    const isPicture = file.type.startsWith('image/');
    const fields = {
      originalName,
      fileName: originalName,
      fileSize: file.content.length,
      contentType: file.type,
      uploadDate: Date.now(),
      urlToFile: path,
      urlToThumbnail: small ? `${path}-small.png` : isPicture ? path : undefined,
      status: 'NORMAL',
    };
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
    c.var.space.files.put(path, { ...file, name: originalName });
    if (small) c.var.space.files.put(`${path}-small.png`, small);
    return c.json({ ...saved, response: saved.id });
  })
  .post('/:url{url}?', async (c) => {
    const record = await jsonField(c, 'createDocument', shape.record({}));
    const file = (await formBody(c)).has('file') ? await uploadedFile(c) : undefined;
    const url = file ? `documents/${newId()}${extensionOf(file.name)}` : await jsonField(c, 'fileUrl', shape.text);
    const fields = { size: file?.content.length, originalFileName: file?.name, url, status: 'UPLOADED' };
    const saved = createItem(c, documentType, { ...record, ...fields });
    // A repeated request returns the first document, which has its file already.
    if (file && saved.url === url) c.var.space.files.put(url, file);
    return c.json(saved);
  });

export const attachment = new Topic({ main: { '/attachment': routes }, sample: () => ({ items: files }) });

const extensionOf = (name: string): string => /\.[a-z\d]+$/i.exec(name)?.[0] ?? '';

/** A data address, or bare base64 text. */
function decodeFile(text: string): Upload {
  const [, type = 'image/jpeg', content = text] = /^data:([^;,]*)[^,]*,(.*)$/s.exec(text) ?? [];
  return { name: 'photo.jpeg', type, content: Buffer.from(content, 'base64') };
}
