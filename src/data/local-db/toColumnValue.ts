import { readNumber } from '../core/entity/readNumber';
import { DatabaseFieldValueType } from './DatabaseFieldValueType';

const { INTEGER, DOUBLE, FLOAT, BOOLEAN } = DatabaseFieldValueType;
const NUMBERS: readonly string[] = [INTEGER, DOUBLE, FLOAT];
const YES: readonly unknown[] = [true, 1, '1', 'true'];

/**
 * Other programs fill the same servers: a time may come as text, and a flag as a number. The phone's database would
 * refuse the whole row, and the item would be missing in all lists. What cannot be read is empty.
 */
export function toColumnValue(value: unknown, type: string): unknown {
  if (value === undefined || value === null) return value;
  if (type === BOOLEAN) return YES.includes(value);
  if (!NUMBERS.includes(type)) return value;
  const number = typeof value === 'string' ? readNumber(value, true) : value;
  if (typeof number !== 'number') return null;
  if (type !== INTEGER) return Number.isFinite(number) ? number : null;
  const whole = Math.round(number);
  return Number.isSafeInteger(whole) ? whole : null;
}
