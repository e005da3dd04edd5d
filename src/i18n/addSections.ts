import { translate, type TranslateClass } from './translate';
import { treeOf } from './treeOf';
import type { Words } from './Words';

/** Brings the texts of a screen that is loaded on demand; its module calls this before it draws. */
export function addSections(words: Words, service: TranslateClass = translate): void {
  service.addWords('ru', treeOf(words, 'ru'));
  service.addWords('en', treeOf(words, 'en'));
}
