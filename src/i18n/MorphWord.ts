import { makeLogger } from '~/kernel/base/makeLogger';
import { Stemmer } from './stemming/Stemmer';
import { stemEnglish } from './stemming/stemEnglish';
import { stemRussian } from './stemming/stemRussian';
import { translate } from './translate';

export interface MorphWord {
  /** Replaces each word of a text by its stem, so that a search finds the other forms of the word. */
  (text?: string): string;
  /** Returns the stemmer of a language, after registering `stemmer` if given. A second registration is refused. */
  langs(language: string, stemmer?: Stemmer): Stemmer | undefined;
}

const logger = makeLogger('stemmer-potter');

export function makeMorphWord(currentLanguage: () => string = translate.getCurrLang): MorphWord {
  const stemmers = new Map<string, Stemmer>([
    ['base', new Stemmer('', (word) => word)],
    ['ru', new Stemmer('абвгдеёжзийклмнопрстуфхцчшщьыъэюя', stemRussian)],
    ['en', new Stemmer('qwertyuiopasdfghjklzxcvbnm', stemEnglish)],
  ]);

  function stem(word: string): string {
    const candidates = [stemmers.get(currentLanguage()), ...stemmers.values()];
    return candidates.find((stemmer) => stemmer?.isMyLang(word))?.getWord(word) ?? word;
  }

  return Object.assign((text = '') => text.split(' ').map(stem).join(' '), {
    langs(language: string, stemmer?: Stemmer) {
      if (stemmer && stemmers.has(language)) logger.error(`language already registered "${language}"`);
      else if (stemmer) stemmers.set(language, stemmer);
      return stemmers.get(language);
    },
  });
}

export const MorphWord = makeMorphWord();
