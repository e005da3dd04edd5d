import { treeObjectToList } from '~/kernel/values/objects/treeObjectToList';
import type { Language } from './SUPPORTED_LANGUAGES';
import { translate, type TranslateClass } from './translate';
import { treeOf } from './treeOf';
import type { Words } from './Words';

const added = new Map<TranslateClass, Set<Words>>();

/** `addWords` refuses a top-level name that it has. With whole keys as names, several files can add to a section. */
function textsByKey(words: Words, language: Language): Record<string, string> {
  const texts: Record<string, string> = {};
  treeObjectToList(treeOf(words, language), (key, text) => (texts[key] = String(text)));
  return texts;
}

/** Adds texts that the app lacks at its start. A second call with the same words does nothing. */
export function addSections(words: Words, service: TranslateClass = translate): void {
  const known = added.get(service) ?? new Set<Words>();
  if (known.has(words)) return;
  added.set(service, known.add(words));
  service.addWords('ru', textsByKey(words, 'ru'));
  service.addWords('en', textsByKey(words, 'en'));
}
