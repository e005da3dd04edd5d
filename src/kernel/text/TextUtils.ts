import { CommonLogger } from '../base/CommonLogger';

type Text = string | null | undefined;

/** Line breaks inside stored texts. */
const BREAK = '<br/>';

const tidy = (value: unknown) => String(value).replace(/\s+/g, ' ').trim();

/** Helpers for texts. */
export const TextUtils = {
  /** An empty search text puts the replacement between every two characters. */
  replaceAll: (text?: Text, search?: Text, replacement?: Text): string =>
    (text ?? '').split(search ?? '').join(replacement ?? ''),

  startWith: (text: Text, prefix: string): boolean => Boolean(text?.startsWith(prefix)),

  /** Increments the last number in a text: "Act-009" becomes "Act-10". */
  getAndIncrementLastNumber(text: string): string {
    try {
      return text.replace(/\d+(?=\D*$)/, (digits) => String(BigInt(digits) + 1n));
    } catch (failure) {
      CommonLogger.error(failure);
      return '';
    }
  },

  appendNewLine: (text: Text): string => (text ? `${text}\n` : ''),

  checkTextForBreaks: (text: string): string[] => text.split(BREAK),

  createMultilineText: (text: string): string => text.split('\n').join(BREAK),

  /** One space for each run of white space; the texts of a list are joined by commas. */
  removeUnnecessarySpaces: (value: unknown): string =>
    Array.isArray(value) ? value.map(tidy).join(', ') : tidy(value),
};
