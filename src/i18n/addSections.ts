import { translate, type TranslateClass } from './translate';
import { treeOf } from './treeOf';
import type { Words } from './Words';

const added = new Map<TranslateClass, Set<Words>>();

/** Brings texts that the app lacks at its start. Whoever needs them may ask: they are added once. */
export function addSections(words: Words, service: TranslateClass = translate): void {
  const known = added.get(service) ?? new Set<Words>();
  if (known.has(words)) return;
  added.set(service, known.add(words));
  service.addWords('ru', treeOf(words, 'ru'));
  service.addWords('en', treeOf(words, 'en'));
}
