import type { i18n } from 'i18next';
import type { WordTree } from '~/kernel/text/WordTree';
import { screenTexts } from './screenTexts';
import { type Language, SUPPORTED_LANGUAGES } from './SUPPORTED_LANGUAGES';
import { treeOf } from './treeOf';
import type { ScreenWords } from './Words';

export interface LanguageResource {
  language: Language;
  resource: WordTree;
}

/** Both languages of a screen's words, ready for `addResources`. */
export const resourcesOf = (words: ScreenWords): LanguageResource[] =>
  Object.values(SUPPORTED_LANGUAGES).map((language) => ({ language, resource: treeOf(words, language) }));

/** Lets a newer screen register its own texts. */
export class Translator {
  private static shared: Translator | undefined;

  static getInstance(): Translator {
    return (Translator.shared ??= new Translator());
  }

  constructor(private readonly texts: i18n = screenTexts()) {}

  /** Returns the text or section as stored in the current language, with its placeholders unfilled. */
  translate(namespace: string, key: string, options: { keySeparator?: string } = {}): string | WordTree | undefined {
    return this.texts.getResource(this.texts.language, namespace, key, options) as string | WordTree | undefined;
  }

  /** Does nothing for a namespace that has its texts. With `silent`, drawn components are not redrawn. */
  addResources(namespace: string, resources: readonly LanguageResource[], options: { silent?: boolean } = {}): void {
    for (const { language, resource } of resources) {
      if (!this.texts.hasResourceBundle(language, namespace)) {
        this.texts.addResourceBundle(language, namespace, resource, false, false, options);
      }
    }
  }
}
