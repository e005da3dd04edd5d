/** Tests of numbers. */
export const NumberUtils = {
  /** Also true for a text that begins with a number ("55.76 N"). False for the number 0. */
  isNumeric: (value: unknown): boolean => Boolean(value) && Number.isFinite(parseFloat(String(value))),
};
