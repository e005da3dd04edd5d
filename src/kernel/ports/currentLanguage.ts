import { port } from './port';

/** The code of the user's language: "ru", "en", "he". */
export const currentLanguage = port((): string => 'en');
