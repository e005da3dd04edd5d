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

  /**
   * Increments the last number in a text: "Act-009" becomes "Act-10". A year behind it stays: "14/2026" becomes "15/2026". In 2026, "14/26"
   * becomes "15/26".
   */
  getAndIncrementLastNumber(text: string): string {
    try {
      const anyYear = '20[0-9]{2}';
      const year = new RegExp(anyYear).test(text) ? anyYear : String(new Date().getFullYear() % 100);
      const number = new RegExp(`[0-9]+(?=([^0-9]+${year})?[^0-9]*$)`);
      return text.replace(number, (digits) => String(BigInt(digits) + 1n));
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
