import { translate, type TranslateClass } from './translate';
import { treeOf } from './treeOf';
import type { Words } from './Words';

const files = import.meta.glob<Record<string, Words>>('./words/*.ts', { eager: true });

/** The texts of the older pages and services: whatever a file in words/ exports takes part. */
export const sections: Words = Object.assign({}, ...Object.values(files).flatMap((file) => Object.values(file)));

export function registerWords(service: TranslateClass = translate): void {
  service.translate('ru', treeOf(sections, 'ru'));
  service.translate('en', treeOf(sections, 'en'));
}
