import type { Item } from '../state/Item.ts';

/** "Акт осмотра АО-7.docx" */
export function nameReport({ name, fileName }: Item, number: string): string {
  const extension = /\.\w+$/.exec(String(fileName))?.[0] ?? '';
  // No folder may come of a number such as "7/2".
  return `${String(name)} ${number}`.trim().replace(/[\\/:*?"<>|]/g, '-') + extension;
}

/** A report's date is midnight UTC. */
export const formatDay = (time: number): string =>
  new Date(time).toISOString().slice(0, 10).split('-').reverse().join('.');
