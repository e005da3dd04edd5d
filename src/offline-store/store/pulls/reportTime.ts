import { makeLogger } from '~/kernel/base/makeLogger';
import type { TimeLogger } from '~/kernel/base/makeTimeLogger';
import { trackTime } from '~/kernel/ports/trackTime';

const logger = makeLogger('store-times');

/** Ends the timing of an operation: logs it, and hands it to usage analytics. */
export function reportTime(timer: TimeLogger, name: string, lead: string, length?: number): void {
  timer.stopTimer();
  const details = `${lead} ${timer.getShortDetails()}`;
  logger.log(details, length ?? '');
  trackTime({ name, time: timer.getNumberTotal(), length, details });
}
