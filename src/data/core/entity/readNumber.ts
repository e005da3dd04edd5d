/** Dates may also come as "2026-12-28T10:00:00Z". Browsers would read "05.12.2026" as well, but as the 12th of May. */
export function readNumber(text: string, mayBeDate: boolean): number | undefined {
  const number = text.trim() ? Number(text) : NaN;
  const read = mayBeDate && /^\d{4}-\d\d-\d\d/.test(text) ? Date.parse(text) : number;
  return isNaN(read) ? undefined : read;
}
