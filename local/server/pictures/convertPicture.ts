import { Draft } from '../../sheets/Draft.ts';
import { packSheet } from '../../sheets/packSheet.ts';
import { SHEET_SIZE, sheetKinds } from '../../sheets/sheetKinds.ts';
import type { FileStore, StoredFile } from '../state/FileStore.ts';
import { readPicture } from './readPicture.ts';

const { mmPerUnit } = sheetKinds.offices;
const IMAGE = '/images/picture';

/** Writes the files of a sheet that shows an uploaded picture. Returns its size, or undefined if it is no picture. */
export async function convertPicture(
  files: FileStore,
  folder: string,
  file: StoredFile,
): Promise<{ width: number; height: number } | undefined> {
  const picture = await readPicture(file);
  if (!picture) return undefined;
  const size = { ...SHEET_SIZE, height: Math.round((SHEET_SIZE.width * picture.height) / picture.width) };
  const draft = new Draft('en', mmPerUnit, size.width * mmPerUnit, size.height * mmPerUnit);
  draft.pen('picture').picture(IMAGE, '', [0, 0], draft.width, draft.height);
  for (const [path, text] of packSheet(draft)) {
    files.put(folder + path, { content: new TextEncoder().encode(text), type: 'application/json' });
  }
  // Browsers tell the kinds of pictures apart, and the type that came with the upload may be a lie.
  files.put(folder + IMAGE, { content: file.content, type: 'image/jpeg' });
  files.put(`${folder}/thumbnail.png`, picture.small);
  return size;
}
