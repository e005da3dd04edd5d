import { translate, type TranslateClass } from './translate';
import { treeOf } from './treeOf';
import type { Words } from './Words';

/** Every export of these files is registered. Those of words/late/ are loaded with the pages behind the login. */
const files = import.meta.glob<Record<string, Words>>('./words/*.ts', { eager: true });

/** Registers the texts that the app has from its start. */
export function registerWords(service: TranslateClass = translate): void {
  const sections: Words = Object.assign({}, ...Object.values(files).flatMap((file) => Object.values(file)));
  service.translate('ru', treeOf(sections, 'ru'));
  service.translate('en', treeOf(sections, 'en'));
}
