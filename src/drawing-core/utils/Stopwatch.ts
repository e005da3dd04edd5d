import { makeTimeLogger, type TimeLogger } from '~/kernel/base/makeTimeLogger';
import type { EngineLogger } from './EngineLogger';

/** Times one thing at a time, for debugging. */
export class Stopwatch {
  private timer: TimeLogger | undefined;

  constructor(private readonly logger: EngineLogger) {}

  startTime(tag = 'start time'): void {
    if (this.timer) this.logger.error('utils.endTime() was not called before call utils.startTime() !');
    this.timer = makeTimeLogger(tag);
    this.logger.log(`-------- ${tag}`);
  }

  addPointTime(tag: string): void {
    this.timer?.portionTimer(tag);
  }

  endTime(tag = 'end time'): void {
    if (!this.timer) return this.logger.error(`endTime can't be run early than startTime for '${tag}'`);
    this.timer.portionTimer(tag);
    this.logger.log(this.timer.getShortDetails());
    this.timer = undefined;
  }
}
