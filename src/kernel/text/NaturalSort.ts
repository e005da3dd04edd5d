import { makeLogger } from '../base/makeLogger';
import { makeTimeLogger } from '../base/makeTimeLogger';
import { trackTime } from '../ports/trackTime';
import { naturalKey } from './naturalKey';

const logger = makeLogger('nat-sort');

/** Sorts records in place in the order that a person expects: "Plan 9" before "Plan 10". */
export function NaturalSort<T>(list: T[], field?: (keyof T & string) | ((record: T) => unknown)): void {
  if (!field) return logger.error('field not defined, sorting not working');
  const read = typeof field === 'function' ? field : (record: T) => record[field];

  const timer = makeTimeLogger('nat-sort');
  timer.startTimer();
  const keyed = list.map((record) => ({ record, key: naturalKey(read(record)) }));
  timer.portionTimer('special Field');
  keyed.sort((a, b) => (a.key < b.key ? -1 : a.key > b.key ? 1 : 0));
  timer.portionTimer('nat sort');
  for (const [index, { record }] of keyed.entries()) list[index] = record;
  timer.portionTimer('rev Field');
  timer.stopTimer();

  const details = timer.getShortDetails();
  logger.log('sort time:', details, 'len:', list.length);
  trackTime({
    name: 'nat-sort',
    time: timer.getNumberTotal(),
    length: list.length,
    details: `processCommands in ${details}`,
  });
}
