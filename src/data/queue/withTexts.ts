import { translateText } from '~/kernel/ports/translateText';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import type { PatchData } from './CommandDto';
import { ENTERED_FIELDS } from './EnteredValues';

/** Adds to a notice, which is markup, the texts that the user has typed in these updates. They may stand nowhere else. */
export function withTexts(notice: string, type: string, updates: readonly PatchData[]): string {
  const values = new Map(updates.flatMap(({ patch }) => patch.map(({ path, value }) => [path, value] as const)));
  const lines = [...values].flatMap(([path, value]) => {
    const name = ENTERED_FIELDS[type]?.[path.slice(1)];
    if (!name || name === 'status' || !value || typeof value !== 'string') return [];
    return escapeHtml(`${translateText(`commandQueue.fields.${name}`)}: ${value}`);
  });
  return [notice, ...lines].join('<br>');
}
