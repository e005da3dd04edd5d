import { Hono, type Context } from 'hono';
import { ObjectType } from '~/vocabulary/ObjectType';
import { addressOf } from '../../http/addressOf.ts';
import { entityPath } from '../../state/entityPath.ts';
import { entityTypes } from '../../entityTypes.ts';
import type { Env } from '../../Env.ts';
import type { StoredFile } from '../../state/FileStore.ts';
import type { Item } from '../../state/Item.ts';
import { sendMail } from '../../mails.ts';
import { makeReportFile } from '../../reports/makeReportFile.ts';
import { nameReport } from '../../reports/nameReport.ts';
import { newId } from '../../state/newId.ts';
import { Refusal } from '../../http/Refusal.ts';
import { jsonBody } from '../../http/requestBody.ts';
import { changesOf, createItem, existingItems, findItems, listItems } from '../../http/resource.ts';
import { makeSampleReports } from '../../sample/reports.ts';
import type { Query } from '../../state/selectItems.ts';
import { shape } from '../../state/shape.ts';
import type { Space } from '../../state/Space.ts';
import { Topic } from '../../Topic.ts';
import { offerDownload, packFiles } from '../plans/download.ts';

const MOST_AT_ONCE = 200;

const reportType = entityTypes.get(ObjectType.REPORT)!;
const taskType = entityTypes.get(ObjectType.TASK)!;
const templateType = { type: ObjectType.REPORT_TEMPLATE };

const reportBody = shape.record({
  projectId: shape.text,
  templateId: shape.text,
  name: shape.text,
  number: shape.text,
  reportDate: shape.optional(shape.number),
  filters: shape.optional(shape.record({})),
  attachToTasks: shape.optional(shape.texts),
  notifyByEmail: shape.optional(shape.flag),
});

const findTemplate = ({ items }: Space, id: unknown): Item => {
  const template = items.get(ObjectType.REPORT_TEMPLATE, String(id));
  if (!template) throw Refusal.missing();
  return template;
};

/** `{ createdDate: { gte: 5 }, state: ['opened'] }` asks for the same as "createdDate.gte=5&state=opened". */
const toQuery = (filters: Record<string, unknown>): Query =>
  Object.fromEntries(
    Object.entries(filters).flatMap(([field, value]) =>
      value instanceof Object && !Array.isArray(value)
        ? Object.entries(value).map(([operator, bound]) => [`${field}.${operator}`, [String(bound)]])
        : [[field, [String(value)]]],
    ),
  );

function findTasks(c: Context<Env>, project: Item, filters: Record<string, unknown> = {}): Item[] {
  const { items } = c.var.space;
  const found = findItems(items, taskType, { ...toQuery(filters), parentPath: [entityPath(project)] });
  return found.filter((task) => !items.isArchived(task) && c.var.rights.can('read', taskType, task));
}

/** The sample's reports get their files when somebody asks for them. */
async function readReport(space: Space, report: Item): Promise<StoredFile> {
  const stored = typeof report.url === 'string' ? space.files.get(report.url) : undefined;
  if (stored) return stored;
  const tasks = (report.taskIds as string[]).flatMap((id) => space.items.get(ObjectType.TASK, id) ?? []);
  return makeReportFile(findTemplate(space, report.templateId), report, tasks, space.items);
}

function attach(c: Context<Env>, task: Item, { name, url, templateId }: Item, { content, type }: StoredFile): void {
  const { reportKind } = findTemplate(c.var.space, templateId);
  changesOf(c).create({
    id: newId(),
    type: ObjectType.ATTACHMENT,
    ancestry: entityPath(task),
    originalName: name,
    fileName: name,
    fileSize: content.length,
    contentType: type,
    uploadDate: Date.now(),
    urlToFile: url,
    status: 'NORMAL',
    attachmentType: `REPORT_${String(reportKind).toUpperCase()}`,
  });
}

const routes = new Hono<Env>()
  .get('/types', (c) => {
    const { reportKind, isMultyTasks } = c.req.query();
    const fits = (template: Item) =>
      template.reportKind === reportKind && (isMultyTasks !== 'true' || template.isMultyTasks === true);
    const templates = c.var.space.items.ofType(ObjectType.REPORT_TEMPLATE).filter(fits);
    return c.json(templates.map(({ id, name, reportType: type }) => ({ name, type, templateId: id })));
  })
  .get('/ids', (c) => c.json(listItems(c, reportType).map(({ id }) => id)))
  .get('/template', (c) => c.json(listItems(c, templateType)))
  .post('/download', async (c) => {
    const reports = existingItems(c, reportType, 'read', await jsonBody(c, shape.texts));
    const { space } = c.var;
    const token = offerDownload(space, async () => {
      const files = reports.map(async (report) => ({
        ...(await readReport(space, report)),
        name: String(report.name),
      }));
      return packFiles('reports.zip', await Promise.all(files));
    });
    return c.json({ token });
  })
  .post('/', async (c) => {
    const { projectId, filters, attachToTasks = [], notifyByEmail, ...fields } = await jsonBody(c, reportBody);
    const { space, rights } = c.var;
    const project = space.items.get(ObjectType.PROJECT, projectId);
    if (!project) throw Refusal.missing();
    const template = findTemplate(space, fields.templateId);
    const tasks = findTasks(c, project, filters);
    if (!tasks.length) throw Refusal.badRequest('No tasks for the document');
    const id = newId();
    const { number, reportDate = null } = fields;
    const report = createItem(c, reportType, {
      id,
      ancestry: entityPath(project),
      number,
      reportDate,
      name: nameReport(template, number),
      templateId: template.id,
      reportType: fields.type,
      url: `reports/${id}${/\.\w+$/.exec(String(template.fileName))![0]}`,
      status: 'NORMAL',
      taskIds: tasks.map((task) => task.id),
    });
    const file = await makeReportFile(template, report, tasks, space.items);
    space.files.put(String(report.url), { ...file, name: String(report.name) });
    for (const task of tasks) if (attachToTasks.includes(task.id)) attach(c, task, report, file);
    const email = String(space.items.get(ObjectType.USER, rights.userId)?.email);
    if (notifyByEmail) sendMail(space, { to: email, link: `${addressOf(c)}/storage/${String(report.url)}` });
    return c.json(report);
  })
  .delete('/', async (c) => {
    const ids = await jsonBody(c, shape.texts);
    if (ids.length > MOST_AT_ONCE) throw Refusal.badRequest(`No more than ${MOST_AT_ONCE} reports at once`);
    const reports = existingItems(c, reportType, 'delete', ids);
    for (const report of reports) changesOf(c).remove(report);
    return c.json(reports.map(({ id }) => id));
  });

export const report = new Topic({
  main: { '/report': routes },
  sample: (isBusy) => ({ items: makeSampleReports(isBusy) }),
});
