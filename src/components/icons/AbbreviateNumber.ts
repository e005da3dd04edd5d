const short = new Intl.NumberFormat('en', { notation: 'compact', maximumSignificantDigits: 2 });

/** Shortens a count to at most four characters, such as "1.2K". Returns '' for null or undefined. */
export const AbbreviateNumber = (count?: number | null): string =>
  count == null ? '' : count < 1000 ? String(count) : short.format(count);
