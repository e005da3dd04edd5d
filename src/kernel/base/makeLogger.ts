import { LoggerClass } from './LoggerClass';
import { LOG_LEVEL_DEV, LOG_LEVEL_PROD, LOG_LEVEL_WARN } from './LoggerLevel';

let level = LOG_LEVEL_DEV;

/** Makes the log of one module: `makeLogger('route')`. */
export const makeLogger = Object.assign(
  (name: string, ownLevel?: number): LoggerClass => new LoggerClass(name, ownLevel),
  {
    LOG_LEVEL_DEV,
    LEVEL_DEV: LOG_LEVEL_DEV,
    LEVEL_WARN: LOG_LEVEL_WARN,
    LEVEL_PROD: LOG_LEVEL_PROD,
    console: globalThis.console,
    logLevel(next = level): number {
      level = next;
      return level;
    },
  },
);
