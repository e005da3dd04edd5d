import { formatElapsed } from './formatElapsed';
import { LOG_LEVEL_DEV, LOG_LEVEL_WARN, LoggerLevel } from './LoggerLevel';

export type Output = 'log' | 'warn' | 'error' | 'info';

/** Time of the last printed line of any logger, so that the gaps between lines show where the time goes. */
let lastLineAt = Date.now();

/** Substitutes the values that follow a string for its "%s" placeholders. Surplus placeholders stay. */
function fillMarks(values: readonly unknown[]): unknown[] {
  const rest = [...values];
  const printed: unknown[] = [];
  while (rest.length) {
    let value = rest.shift();
    while (typeof value === 'string' && value.includes('%s') && rest.length) {
      const filling = String(rest.shift());
      value = value.replace('%s', () => filling);
    }
    printed.push(value);
  }
  return printed;
}

/** The log of one module. Errors and information always print, the rest by the global level. */
export class LoggerClass {
  /** Printed before the name. */
  protected readonly prefix: string = '#';
  private isEnabled = true;

  constructor(
    readonly name: string,
    private ownLevel: number = LOG_LEVEL_DEV,
  ) {}

  log(...values: unknown[]): void {
    if (this.canLog()) this.print('log', values);
  }

  warn(...values: unknown[]): void {
    if (this.canWarning()) this.print('warn', values);
  }

  warning(...values: unknown[]): void {
    this.warn(...values);
  }

  error(...values: unknown[]): void {
    this.print('error', values);
  }

  info(...values: unknown[]): void {
    this.print('info', values);
  }

  /** Turns `log` on or off for this logger. Warnings, errors and `info` are not affected. */
  enable(isEnabled = this.isEnabled): boolean {
    this.isEnabled = isEnabled;
    return isEnabled;
  }

  /** Gets or sets the logger's own level, which has no effect on what is printed. */
  logLevel(level = this.ownLevel): number {
    this.ownLevel = level;
    return level;
  }

  canLog(): boolean {
    return this.isEnabled && LoggerLevel.logLevel >= LOG_LEVEL_DEV;
  }

  canWarning(): boolean {
    return LoggerLevel.logLevel >= LOG_LEVEL_WARN;
  }

  protected print(output: Output, values: readonly unknown[]): void {
    const now = Date.now();
    const head = `${this.prefix}${this.name} [${formatElapsed(now - lastLineAt)}]: `;
    lastLineAt = now;
    globalThis.console?.[output](head, ...fillMarks(values));
  }
}
