import { LangSub } from './LangSub';
import { treeOf } from './treeOf';
import { oLindenWork } from './vocabularies/oLindenWork';
import { oTz } from './vocabularies/oTz';

/** By the id of the organisation's configuration. */
export const vocabularies = { 'o-lindenWork': oLindenWork, 'o-tz': oTz };

export function registerVocabularies(): void {
  for (const [id, words] of Object.entries(vocabularies)) {
    LangSub.regSub(id, 'ru', treeOf(words, 'ru'));
    LangSub.regSub(id, 'en', treeOf(words, 'en'));
  }
}
