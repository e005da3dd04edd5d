import { Refusal } from './http/Refusal.ts';

/** A line of a schedule. Level 1 is the outermost. */
export interface ScheduleLine {
  level: number;
  name: string;
  outlinePosition: string;
  start?: number;
  finish?: number;
  percentComplete: number;
}

const UNREADABLE_XML = 219;
const ENTITIES: Readonly<Record<string, string>> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'" };

const decodeXml = (text: string): string =>
  text.replaceAll(/&(?:#x([\da-f]{1,6})|#(\d{1,7})|(\w+));/gi, (entity, hex?: string, decimal?: string, name = '') => {
    const code = hex ? parseInt(hex, 16) : Number(decimal);
    return name ? (ENTITIES[name] ?? entity) : code <= 0x10ffff ? String.fromCodePoint(code) : entity;
  });

/** Reads the tasks of a schedule that MS Project has saved as XML. */
export function readSchedule(xml: string): ScheduleLine[] {
  if (!/<Project[\s>]/.test(xml)) throw new Refusal(400, UNREADABLE_XML, 'Not a schedule');
  const counts: number[] = [];
  return [...xml.matchAll(/<Task>(.*?)<\/Task>/gs)].flatMap(([, task]) => {
    const read = (tag: string) => {
      const [, plain, text] = new RegExp(`<${tag}>(?:<!\\[CDATA\\[(.*?)\\]\\]>|([^<]*)<)`, 's').exec(task!) ?? [];
      return plain ?? decodeXml(text ?? '');
    };
    const toTime = (tag: string) => Date.parse(read(tag)) || undefined;
    // The line of level 0 is the whole project. An empty line has no name.
    const level = Math.min(Number(read('OutlineLevel')), counts.length + 1);
    const name = read('Name').trim();
    if (!level || !name) return [];
    counts.splice(level);
    counts[level - 1] = (counts[level - 1] ?? 0) + 1;
    return {
      level,
      name,
      outlinePosition: counts.join('.'),
      start: toTime('Start'),
      finish: toTime('Finish'),
      percentComplete: Number(read('PercentComplete')),
    };
  });
}
