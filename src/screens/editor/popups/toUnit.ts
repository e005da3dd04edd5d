export const UNITS: readonly string[] = ['inches', 'feet', 'yards', 'miles', 'mm', 'cm', 'm', 'km'];

/** Converted drawings have "in", and the app itself once stored "null". */
export function toUnit(stored?: string | null): string {
  if (stored === 'in') return 'inches';
  return stored && UNITS.includes(stored) ? stored : 'mm';
}
