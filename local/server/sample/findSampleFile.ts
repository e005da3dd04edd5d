import { makeZip } from '../reports/makeZip.ts';
import type { StoredFile } from '../state/FileStore.ts';
import { makeIfc } from './makeIfc.ts';
import { samplePdf } from './samplePdf.ts';
import { takeSitePhoto } from './takeSitePhoto.ts';

const SHEET_NAMES = 'http://schemas.openxmlformats.org';
const ROWS = [
  ['Участок', 'Площадь, м²'],
  ['Фундаментная плита', 640],
  ['Стены подвала', 410],
] as const;

const toBytes = (text: string) => new TextEncoder().encode(text);

/** The least that spreadsheet programs open. */
function makeSpreadsheet(): Uint8Array<ArrayBuffer> {
  const cell = (value: string | number, place: string) =>
    typeof value === 'number'
      ? `<c r="${place}"><v>${value}</v></c>`
      : `<c r="${place}" t="inlineStr"><is><t>${value}</t></is></c>`;
  const toRow = ([name, area]: (typeof ROWS)[number], index: number) =>
    `<row r="${index + 1}">${cell(name, `A${index + 1}`)}${cell(area, `B${index + 1}`)}</row>`;
  const rows = ROWS.map(toRow).join('');
  const main = `${SHEET_NAMES}/spreadsheetml/2006/main`;
  const relation = (type: string, target: string) =>
    `<Relationships xmlns="${SHEET_NAMES}/package/2006/relationships"><Relationship Id="r1" Type="${SHEET_NAMES}/officeDocument/2006/relationships/${type}" Target="${target}"/></Relationships>`;
  const kind = 'application/vnd.openxmlformats-officedocument.spreadsheetml';
  const parts = {
    '[Content_Types].xml': `<Types xmlns="${SHEET_NAMES}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Override PartName="/xl/workbook.xml" ContentType="${kind}.sheet.main+xml"/><Override PartName="/xl/worksheets/sheet1.xml" ContentType="${kind}.worksheet+xml"/></Types>`,
    '_rels/.rels': relation('officeDocument', 'xl/workbook.xml'),
    'xl/workbook.xml': `<workbook xmlns="${main}" xmlns:r="${SHEET_NAMES}/officeDocument/2006/relationships"><sheets><sheet name="1" sheetId="1" r:id="r1"/></sheets></workbook>`,
    'xl/_rels/workbook.xml.rels': relation('worksheet', 'worksheets/sheet1.xml'),
    'xl/worksheets/sheet1.xml': `<worksheet xmlns="${main}"><sheetData>${rows}</sheetData></worksheet>`,
  };
  return makeZip(Object.entries(parts).map(([name, text]) => ({ name, content: toBytes(text) })));
}

/** The sample's file of this path below "/storage/": nobody has uploaded it, so it is made when it is asked for. */
export async function findSampleFile(path: string): Promise<StoredFile | undefined> {
  const photo = await takeSitePhoto(path);
  if (photo) return { content: photo, type: 'image/png' };
  if (!/^(?:reports|files)\//.test(path)) return undefined;
  if (path.endsWith('.ifc')) return { content: toBytes(makeIfc(path)), type: 'application/x-step' };
  return path.endsWith('.xlsx')
    ? { content: makeSpreadsheet(), type: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet' }
    : { content: samplePdf(), type: 'application/pdf' };
}
