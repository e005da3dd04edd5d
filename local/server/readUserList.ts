import { decodeText } from './decodeText.ts';
import { Refusal } from './http/Refusal.ts';

interface ListedUser {
  email: string;
  name?: string;
}

const WRONG_FILE_TYPE = 149;
/** The app has no text for this code, and shows the message. */
const UNREADABLE_LIST = 1;

const E_MAIL = /^[^\s@]+@[^\s@]+$/;

/** A cell in quotes may hold separators, line breaks and doubled quotes. */
function splitIntoRows(text: string): string[][] {
  const separator = /[;\t]/.exec(text.split('\n', 1)[0]!)?.[0] ?? ',';
  const cellWithEnd = new RegExp(`(?: *"([^"]*(?:""[^"]*)*)" *|([^\\n${separator}]*))(\\n|${separator}|$)`, 'y');
  const rows: string[][] = [[]];
  for (let end: string | undefined = separator; end;) {
    const [, quoted, plain, found] = cellWithEnd.exec(text)!;
    rows.at(-1)!.push((quoted?.replaceAll('""', '"') ?? plain!).trim());
    if (found === '\n') rows.push([]);
    end = found;
  }
  return rows;
}

/** Reads a CSV list whose lines hold an e-mail address and, if it is known, a name. Headings may stand above them. */
export function readUserList(content: Uint8Array): ListedUser[] {
  const text = decodeText(content).replaceAll(/\r\n?/g, '\n');
  if (text.includes('\0')) throw new Refusal(400, WRONG_FILE_TYPE, 'The file is no text');
  const users = splitIntoRows(text).flatMap((cells, index) => {
    const email = cells.find((cell) => E_MAIL.test(cell));
    if (email) return { email, name: cells.find((cell) => cell && cell !== email) };
    if (!index || !cells.some(Boolean)) return [];
    const line = index + 1;
    throw new Refusal(400, UNREADABLE_LIST, `Нет e-mail в строке ${line} / No e-mail address in line ${line}`);
  });
  if (!users.length) throw new Refusal(400, UNREADABLE_LIST, 'Нет адресов e-mail / No e-mail addresses');
  return users;
}
