import { type Context, Hono } from 'hono';
import type { Env } from '../../Env.ts';
import { envelope } from '../../http/envelope.ts';
import { hostileAnswers } from '../../hostileAnswers.ts';
import { Refusal } from '../../http/Refusal.ts';
import { jsonBody } from '../../http/requestBody.ts';
import {
  filials,
  findNode,
  GONE,
  lotsiaProjects,
  outsideDocuments,
  type OutsideNode,
} from '../../sample/outsideDocuments.ts';
import { samplePdf } from '../../sample/samplePdf.ts';
import { shape } from '../../state/shape.ts';
import { Topic } from '../../Topic.ts';
import { addPlan } from '../plans/plan.ts';

const NO_FILE = '00000000-0000-0000-0000-000000000000';
const extensionOf = (name: string) => /\.\w+$/.exec(name)?.[0] ?? '';

/** The content of a folder; of the top without an id. */
function childrenOf(id?: string): readonly OutsideNode[] {
  const node = id === undefined ? { children: outsideDocuments } : findNode(id);
  if (!node) throw Refusal.missing();
  return node.children ?? [];
}

/** Fetches a document from the other system, and makes a plan of it. */
function importDocument(c: Context<Env>, id: string, parentId: string): Response {
  const node = findNode(id);
  if (!node || node.id === GONE) throw Refusal.missing();
  const plan = addPlan(c, parentId, {
    name: node.name,
    type: 'application/pdf',
    content: samplePdf(),
  });
  return c.json(envelope(plan));
}

const toPiloticeObject = ({ id, name, children }: OutsideNode) => ({
  objectId: id,
  fileId: children ? NO_FILE : id,
  objectName: name,
  extension: extensionOf(name),
  size: 48_000,
  childrenCount: children?.length ?? 0,
});

const pilotice = new Hono<Env>()
  .post('/upload', async (c) => {
    const { id, parentId } = await jsonBody(c, shape.record({ id: shape.text, parentId: shape.text }));
    return importDocument(c, id, parentId);
  })
  .post('/:id?', (c) => c.json(envelope(childrenOf(c.req.param('id')).map(toPiloticeObject))));

const toVaultObject = ({ id, name, children }: OutsideNode) => ({
  id,
  name,
  type: children ? 'folder' : 'document',
  extension: extensionOf(name).slice(1),
  childrenCount: children?.length ?? 0,
});

const vault = new Hono<Env>()
  .post('/upload', async (c) => {
    const { fileId, parentId } = await jsonBody(c, shape.record({ fileId: shape.text, parentId: shape.text }));
    return importDocument(c, fileId, parentId);
  })
  .post('/:id?', (c) => c.json(envelope(childrenOf(c.req.param('id')).map(toVaultObject))));

const toLotsiaNode = ({ id, name, children = [] }: OutsideNode) => ({
  id,
  name,
  childObjects: children.filter((child) => child.children),
  documents: children.flatMap((child) =>
    (child.versions ?? []).map((label) => ({
      name: child.name.replace(/\.\w+$/, ''),
      fileExtension: extensionOf(child.name).slice(1),
      lotsiaDocumentVersion: { id: `${child.id}@${label}`, label },
    })),
  ),
});

function checkFilial(code: string | undefined): void {
  if (!filials.some((filial) => filial.code === code)) throw Refusal.missing();
}

const lotsia = new Hono<Env>()
  .get('/filials', (c) => c.json(envelope(filials)))
  .get('/search', (c) => {
    // The app adds a number to each request, against the browser's cache.
    const { filialCode, isProject: _isProject, _: _number, text, ...wanted } = c.req.query();
    checkFilial(filialCode);
    const found = lotsiaProjects.filter((project) => {
      const values = Object.entries({ ...project }).map(([key, value]) => [key, value.toLowerCase()] as const);
      const isAsked = Object.entries(wanted).every(([key, value]) =>
        values.some(([name, each]) => name === key && each.includes(value)),
      );
      return isAsked && (!text || values.some(([, value]) => value.includes(text)));
    });
    return c.json(envelope(found.map(({ node: id, name }) => ({ id, name }))));
  })
  .post('/upload', async (c) => {
    const fields = { filialCode: shape.text, documentId: shape.text, parentId: shape.text };
    const { filialCode, documentId, parentId } = await jsonBody(c, shape.record(fields));
    checkFilial(filialCode);
    return importDocument(c, documentId.split('@')[0]!, parentId);
  })
  .post('/', async (c) => {
    const fields = { filialCode: shape.text, documentId: shape.optional(shape.text), isDocumentation: shape.flag };
    const { filialCode, documentId } = await jsonBody(c, shape.record(fields));
    checkFilial(filialCode);
    if (!documentId) return c.json(envelope(outsideDocuments.map(toLotsiaNode)));
    const node = findNode(documentId);
    if (!node) throw Refusal.missing();
    return c.json(envelope([toLotsiaNode(node)]));
  });

const loodsman = new Hono<Env>()
  .use('/tree/*', hostileAnswers)
  .get('/tree/:id?', (c) => {
    const toObject = ({ id, name, children }: OutsideNode) => ({ id, title: name, type: children ? 'folder' : 'file' });
    return c.json(envelope(childrenOf(c.req.param('id')).map(toObject)));
  })
  .post('/plan', async (c) => {
    const fields = {
      parentId: shape.text,
      loodsmanParentId: shape.optional(shape.text),
      loodsmanVersionId: shape.text,
    };
    const { parentId, loodsmanParentId, loodsmanVersionId } = await jsonBody(c, shape.record(fields));
    // A document is addressed by its folder too.
    if (!childrenOf(loodsmanParentId).some(({ id }) => id === loodsmanVersionId)) throw Refusal.missing();
    return importDocument(c, loodsmanVersionId, parentId);
  });

export const outsideSystems = new Topic({
  older: { '/pdm/pilotice': pilotice, '/pdm/vault': vault, '/pdm/lotsia': lotsia, '/loodsman': loodsman },
});
