import { registerLateWords } from './registerLateWords';
import { registerWords } from './registerWords';
import type { Language } from './SUPPORTED_LANGUAGES';
import { translate } from './translate';

/** Registers all texts of the app for a test, including those loaded after the login. */
export function speakInTests(language: Language): void {
  registerWords();
  translate._start();
  registerLateWords();
  translate.setLang(language);
}
