import { createRequire } from 'node:module';
import type * as excel from 'exceljs';
import type { Context } from 'hono';
import { html } from 'hono/html';
import type { Env } from './Env.ts';
import { findSampleFile } from './sample/findSampleFile.ts';

/** The library is loaded with the first spreadsheet: it would slow every start. */
const load = createRequire(import.meta.url);
const MOST_ROWS = 500;

const STYLE = `body { font: 14px/20px sans-serif; margin: 24px } p { max-width: 480px }
table { border-collapse: collapse } td { border: 1px solid #ccc; padding: 4px 8px; vertical-align: top }`;

const makePage = (name: string, content: unknown) =>
  html`<!doctype html>
    <meta name="viewport" content="width=device-width" />
    <title>${name}</title>
    <style>
      ${STYLE}
    </style>
    ${content}`;

async function readFirstSheet(content: Uint8Array<ArrayBuffer>): Promise<string[][]> {
  const { Workbook } = load('exceljs') as typeof excel;
  const book = new Workbook();
  // A small file may share its buffer with others.
  await book.xlsx.load(Uint8Array.from(content).buffer);
  const [sheet] = book.worksheets;
  const rows = sheet?.getRows(1, Math.min(sheet.rowCount, MOST_ROWS)) ?? [];
  return rows.map((row) => Array.from({ length: sheet!.columnCount }, (_, index) => row.getCell(index + 1).text));
}

/**
 * Stands for the viewer of office documents. The browser shows a PDF by itself, and a spreadsheet becomes a table.
 * Other files can only be downloaded.
 */
export async function showDocument(c: Context<Env>): Promise<Response> {
  const address = c.req.query('url') ?? '';
  const [, path = ''] = /^https?:\/\/[^/]+\/s\/[^/]+\/storage\/([^?#]+)/.exec(address) ?? [];
  const decoded = decodeURIComponent(path);
  const file = path ? (c.var.space.files.get(decoded) ?? (await findSampleFile(decoded))) : undefined;
  const name = file?.name ?? decoded.slice(decoded.lastIndexOf('/') + 1);
  const extension = name.slice(name.lastIndexOf('.')).toLowerCase();
  if (extension === '.pdf') return c.redirect(`../storage/${path}`);
  const rows = file && extension === '.xlsx' ? await readFirstSheet(file.content).catch(() => undefined) : undefined;
  if (rows) {
    const cells = (row: string[]) => row.map((cell) => html`<td>${cell}</td>`);
    return c.html(
      makePage(
        name,
        html`<table>
          ${rows.map(
            (row) =>
              html`<tr>
                ${cells(row)}
              </tr>`,
          )}
        </table>`,
      ),
    );
  }
  const reason = html`<p>
    «${name || address}»: здесь нет просмотра таких файлов.<br />This server has no viewer for such files.
  </p>`;
  const link = path && html`<p><a href="../storage/${path}" download>Скачать / Download</a></p>`;
  return c.html(makePage(name, html`${reason}${link}`));
}
