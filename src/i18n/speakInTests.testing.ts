import { registerLateWords } from './registerLateWords';
import { registerWords } from './registerWords';
import type { Language } from './SUPPORTED_LANGUAGES';
import { translate } from './translate';

/** Gives a test all texts of the app, as a user who is logged in has them. */
export function speakInTests(language: Language): void {
  registerWords();
  translate._start();
  registerLateWords();
  translate.setLang(language);
}
