import { translateText } from '~/kernel/ports/translateText';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import type { PatchData } from '../CommandDto';
import { ENTERED_FIELDS } from './EnteredValues';

export const nameOf = (field: string) => translateText(`commandQueue.fields.${field}`);

/** A line of a notice is markup. */
export const toLine = (name: string, text: unknown) =>
  escapeHtml((text ?? '') === '' ? name : `${name}: ${String(text)}`);

/** What is not typed but chosen may be stored as an id or a number. */
export const isTyped = (field: string) =>
  !['status', 'answers', 'owner', 'assignUsers', 'dueDate', 'reportDate'].includes(field);

/** The form may be gone, too. An answer of several words is a text: ids, dates and most choices are a single one. */
function findTexts(answer: unknown): string[] {
  if (answer instanceof Object) return Object.values(answer).flatMap(findTexts);
  return typeof answer === 'string' && /\S\s+\S/.test(answer) ? [toLine(answer, '')] : [];
}

/** Adds to a notice the texts that the user has typed in these updates. They may stand nowhere else. */
export function withTexts(notice: string, type: string, updates: readonly PatchData[]): string {
  const values = new Map(updates.flatMap(({ patch }) => patch.map(({ path, value }) => [path, value] as const)));
  // A changed list is sent whole, and the user may have filled in one of many prepared rows. The first update has the list as it was before all.
  const former = Object.assign({}, ...updates.map(({ formerLists }) => formerLists).toReversed()) as object;
  const known = new Set(findTexts(former));
  const lines = [...values].flatMap(([path, value]) => {
    if (/^\/data(\/|$)/.test(path)) return findTexts(value).filter((text) => !known.has(text));
    const name = ENTERED_FIELDS[type]?.[path.slice(1)];
    return name && isTyped(name) && value && typeof value === 'string' ? toLine(nameOf(name), value) : [];
  });
  return [notice, ...lines].join('<br>');
}
