import { randomUUID } from 'node:crypto';
import { Hono } from 'hono';
import { ObjectType } from '~/vocabulary/ObjectType';
import { entityTypes } from '../../entityTypes.ts';
import type { Env } from '../../Env.ts';
import type { Item } from '../../state/Item.ts';
import { makeZip, type PackedFile } from '../../reports/makeZip.ts';
import { Refusal } from '../../http/Refusal.ts';
import { existingItems } from '../../http/resource.ts';
import { findSampleFile } from '../../sample/findSampleFile.ts';
import { samplePdf } from '../../sample/samplePdf.ts';
import type { Space } from '../../state/Space.ts';
import { memoryState } from '../../state/spaceState.ts';
import { Topic } from '../../Topic.ts';

interface Download {
  name: string;
  content: Uint8Array<ArrayBuffer> | string;
}

type Read = () => Download | Promise<Download>;

const downloads = memoryState(() => new Map<string, Read>());

/** Returns the token with which anybody may download the file. */
export function offerDownload(space: Space, read: Read): string {
  const token = randomUUID();
  downloads(space).set(token, read);
  return token;
}

function readPlan(space: Space, plan: Item): Download {
  const file = typeof plan.source === 'string' ? space.files.get(plan.source) : undefined;
  return {
    name: file ? String(plan.originalFileName) : `${String(plan.name)}.pdf`,
    content: file?.content ?? samplePdf(),
  };
}

/** Files of one name must not replace each other when the archive is unpacked. */
export function packFiles(archive: string, files: readonly PackedFile[]): Download {
  const counts = new Map<string, number>();
  const unique = files.map(({ name, content }) => {
    const count = (counts.get(name) ?? 0) + 1;
    counts.set(name, count);
    return { name: count > 1 ? name.replace(/(\.[^.]*)?$/, ` (${count})$1`) : name, content };
  });
  return { name: archive, content: makeZip(unique) };
}

async function packAttachments(space: Space, attachments: readonly Item[]): Promise<Download> {
  const files = attachments.map(async ({ originalName, urlToFile }) => {
    const stored = space.files.get(String(urlToFile)) ?? (await findSampleFile(String(urlToFile)));
    return stored ? { name: String(originalName), content: stored.content } : [];
  });
  return packFiles('attachments.zip', (await Promise.all(files)).flat());
}

/** The download itself carries no session, so the app first asks for a token that grants it. */
const tokenRoutes = new Hono<Env>().get('/', (c) => {
  const { type, ids = '' } = c.req.query();
  const { space, rights } = c.var;
  const entityType = entityTypes.get(type as ObjectType);
  if (!entityType || (type !== ObjectType.PLAN && type !== ObjectType.ATTACHMENT)) {
    throw Refusal.badRequest('Unsupported object type');
  }
  const items = existingItems(c, entityType, 'read', ids.split(','));
  const [first] = items;
  if (!first) throw Refusal.missing();
  if (type === ObjectType.PLAN && !rights.has('plan:download', first)) throw Refusal.forbidden();
  const read = () => (type === ObjectType.PLAN ? readPlan(space, first) : packAttachments(space, items));
  return c.json({ token: offerDownload(space, read) });
});

const fileRoutes = new Hono<Env>().get('/:token', async (c) => {
  const read = downloads(c.var.space).get(c.req.param('token'));
  if (!read) throw Refusal.missing();
  const { name, content } = await read();
  return c.body(content, 200, {
    'Content-Type': 'application/octet-stream',
    'Content-Disposition': `attachment; filename*=UTF-8''${encodeURIComponent(name)}`,
  });
});

export const download = new Topic({ main: { '/download': tokenRoutes }, open: { '/nrs/download': fileRoutes } });
