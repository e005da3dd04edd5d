/** Tests of numbers. */
export const NumberUtils = {
  /** True for a text that begins with a number, too ("55.76 N"). Zero counts as missing. */
  isNumeric: (value: unknown): boolean => Boolean(value) && Number.isFinite(parseFloat(String(value))),
};
