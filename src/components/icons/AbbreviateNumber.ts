const short = new Intl.NumberFormat('en', { notation: 'compact', maximumSignificantDigits: 2 });

/** Shortens a count to at most four characters, such as "12K". Returns '' for null or undefined. */
export const AbbreviateNumber = (count?: number | null): string =>
  count == null ? '' : count < 10_000 ? String(count) : short.format(count);
