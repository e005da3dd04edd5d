import { Buffer } from 'node:buffer';
import { strFromU8, unzipSync } from 'fflate';

const ENTITIES: Readonly<Record<string, string>> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'" };

const textsOf = (xml: string, tag: string): string[] =>
  [...xml.matchAll(new RegExp(`<${tag}(?: [^>]*)?>([^<]*)</${tag}>`, 'g'))].map(([, text]) =>
    text!.replace(/&(\w+);/g, (_, name: string) => ENTITIES[name]!),
  );

export async function unpack(address: string): Promise<Record<string, Uint8Array>> {
  return unzipSync(Buffer.from(await (await fetch(address)).arrayBuffer()));
}

/** All texts of a Word or an Excel file, as a reader sees them. */
export function readOffice(files: Record<string, Uint8Array>): string[] {
  const [part, tag] = files['word/document.xml'] ? ['word/document.xml', 'w:t'] : ['xl/sharedStrings.xml', 't'];
  return textsOf(strFromU8(files[part]!), tag);
}
