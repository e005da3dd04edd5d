import { englishCodes } from './englishCodes';
import { hebrewCodes } from './hebrewCodes';
import { russianCodes } from './russianCodes';

/** What the user reads for each result code of the servers, by language. Messages 169 and 240 are markup. */
export const ServerCodesTable = { ru: russianCodes, en: englishCodes, he: hebrewCodes };
