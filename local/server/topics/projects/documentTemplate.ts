import { Hono } from 'hono';
import { ObjectType } from '~/vocabulary/ObjectType';
import { entityPath } from '../../state/entityPath.ts';
import { entityTypes } from '../../entityTypes.ts';
import type { Env } from '../../Env.ts';
import { makeText } from '../../reports/makeReportFile.ts';
import { nameReport } from '../../reports/nameReport.ts';
import { newId } from '../../state/newId.ts';
import { Refusal } from '../../http/Refusal.ts';
import { jsonBody } from '../../http/requestBody.ts';
import { createItem } from '../../http/resource.ts';
import { documentTemplates } from '../../sample/documentTemplates.ts';
import { shape } from '../../state/shape.ts';
import { Topic } from '../../Topic.ts';

const reportType = entityTypes.get(ObjectType.REPORT)!;

const order = shape.record({
  docTemplateId: shape.text,
  formData: shape.record({}),
  filters: shape.record({ currentUser: shape.record({}) }),
});

type Fields = Record<string, { title?: string }>;

const toRows = (values: object, fields: Fields = {}) =>
  Object.entries(values).map(([name, value]) => [
    fields[name]?.title ?? name,
    typeof value === 'string' ? value : JSON.stringify(value),
  ]);

/** The document appears among the reports of a project for which the user may make some. */
const routes = new Hono<Env>().post('/generateReport', async (c) => {
  const { docTemplateId, formData, filters } = await jsonBody(c, order);
  const { currentUser: _user, ...shownFilters } = filters;
  const { space, rights } = c.var;
  const template = space.items.get(ObjectType.STRAPI_REPORT_TEMPLATE, docTemplateId);
  if (!template) throw Refusal.missing();
  const project = space.items.ofType(ObjectType.PROJECT).find((item) => rights.has('report:create', item));
  if (!project) throw Refusal.forbidden();
  const id = newId();
  const url = `reports/${id}.docx`;
  const reportDate = new Date().setUTCHours(0, 0, 0, 0);
  const title = String(template.templateName);
  const earlier = space.items.ofType(ObjectType.REPORT).filter(({ templateId }) => templateId === template.id);
  const number = String(Math.max(0, ...earlier.map((report) => Number(report.number) || 0)) + 1);
  const form = space.items.get(ObjectType.FORM, String(template.formId));
  const { properties } = { ...(form?.scheme as { properties?: Fields } | undefined) };
  const file = await makeText({
    title,
    subtitle: `№ ${number}, ${String(project.name)}`,
    columns: ['Поле / Field', 'Значение / Value'],
    widths: [1, 2],
    rows: [...toRows(formData, properties), ...toRows(shownFilters)],
  });
  const name = nameReport({ ...template, name: title, fileName: url }, number);
  space.files.put(url, { ...file, name });
  createItem(c, reportType, {
    id,
    ancestry: entityPath(project),
    name,
    number,
    reportDate,
    templateId: template.id,
    url,
    status: 'NORMAL',
    taskIds: [],
  });
  return c.json(true);
});

export const documentTemplate = new Topic({
  platform: { '/report-templates': routes },
  sample: () => ({ items: documentTemplates }),
});
