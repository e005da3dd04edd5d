import { createRequire } from 'node:module';
import type * as docx from 'docx';
import type * as excel from 'exceljs';
import type { StoredFile } from '../state/FileStore.ts';
import type { Item } from '../state/Item.ts';
import type { ItemStore } from '../state/ItemStore.ts';
import { formatDay } from './nameReport.ts';

/** The libraries are loaded with the first document: they would slow every start. */
const load = createRequire(import.meta.url);

const WORDS = {
  ru: { of: 'от', columns: ['№', 'Замечание', 'Место', 'Срок', 'Исполнитель'] },
  en: { of: 'of', columns: ['No.', 'Issue', 'Place', 'Due', 'Contractor'] },
};
/** In characters of a spreadsheet. A text document shares the page in the same way. */
const COLUMN_WIDTHS = [9, 42, 26, 16, 20];
/** An A4 page, in twentieths of a point. */
const [PAGE_WIDTH, MARGIN] = [11_906, 1134];

/** A document as its template gives it: a heading, and a table with one row for each task. */
interface Contents {
  title: string;
  subtitle: string;
  columns: string[];
  widths: readonly number[];
  rows: string[][];
}

function toRow(task: Item, items: ItemStore): string[] {
  const place = items.ancestors(task.ancestry).map(({ name }) => name as string);
  const contractor = items.get('user', String((task.assignUsers as string[] | undefined)?.[0]));
  const { code, title, description, dueDate } = task as { dueDate?: number } & Record<string, string | undefined>;
  const due = dueDate ? formatDay(dueDate) : '';
  const name = contractor?.name as string | undefined;
  return [code ?? '', (title || description) ?? '', place.slice(1).join(', '), due, name ?? ''];
}

/** A Word or an Excel file, by the template's kind. */
export async function makeReportFile(
  template: Item,
  { number, reportDate }: Item,
  tasks: readonly Item[],
  items: ItemStore,
): Promise<StoredFile> {
  const words = WORDS[template.lang === 'en' ? 'en' : 'ru'];
  const date = reportDate ? `${words.of} ${formatDay(reportDate as number)}` : '';
  const contents = {
    title: String(template.name),
    subtitle: [number && `№ ${number as string}`, date].filter(Boolean).join(' '),
    columns: words.columns,
    widths: COLUMN_WIDTHS,
    rows: tasks.map((task) => toRow(task, items)),
  };
  return template.reportKind === 'excel' ? makeSheet(contents) : makeText(contents);
}

async function makeSheet({ title, subtitle, columns, widths, rows }: Contents): Promise<StoredFile> {
  const { Workbook } = load('exceljs') as typeof excel;
  const book = new Workbook();
  const sheet = book.addWorksheet(title.slice(0, 31));
  sheet.addRows([[title], [subtitle], [], columns, ...rows]);
  sheet.columns.forEach((column, index) => (column.width = widths[index]));
  for (const row of [1, 4]) sheet.getRow(row).font = { bold: true };
  for (const row of sheet.getRows(5, rows.length) ?? []) row.alignment = { vertical: 'top', wrapText: true };
  return {
    content: new Uint8Array(await book.xlsx.writeBuffer()),
    type: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  };
}

/** A Word file. Documents that are not about tasks are made with it too. */
export async function makeText({ title, subtitle, columns, widths, rows }: Contents): Promise<StoredFile> {
  const library = load('docx') as typeof docx;
  const { Document, HeadingLevel, Packer, Paragraph, Table, TableCell, TableLayoutType, TableRow } = library;
  const share = (PAGE_WIDTH - 2 * MARGIN) / widths.reduce((sum, width) => sum + width);
  const toCells = (texts: string[]) => texts.map((text) => new TableCell({ children: [new Paragraph(text)] }));
  const table = new Table({
    layout: TableLayoutType.FIXED,
    columnWidths: widths.map((width) => Math.floor(width * share)),
    rows: [columns, ...rows].map((texts) => new TableRow({ children: toCells(texts) })),
  });
  const heading = new Paragraph({ text: title, heading: HeadingLevel.TITLE });
  const properties = { page: { margin: { left: MARGIN, right: MARGIN } } };
  const document = new Document({
    sections: [{ properties, children: [heading, new Paragraph(subtitle), table] }],
  });
  return {
    content: new Uint8Array(await Packer.toBuffer(document)),
    type: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  };
}
