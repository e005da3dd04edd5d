import { LoggerClass, type Output } from '~/kernel/base/LoggerClass';

/** What the loggers of one engine share. */
export interface LogSwitches {
  /** False silences `log` and `info`. */
  enable: boolean;
  /** The only logger that prints, if there is one. */
  main?: EngineLogger;
}

interface Mark {
  at: number;
  message: string;
}

/** A log of an engine. It follows the engine's switches, not the app's level. */
export class EngineLogger extends LoggerClass {
  private readonly timers = new Map<string, Mark[]>();

  constructor(
    name: string,
    protected override readonly prefix: string,
    private readonly switches: LogSwitches,
  ) {
    super(name);
  }

  override canLog(): boolean {
    return true;
  }

  override canWarning(): boolean {
    return true;
  }

  setAsMain(isMain: boolean): void {
    if (isMain) this.switches.main = this;
  }

  /** Also passes the line to a native host's `jsObject.log`, if there is one. */
  winJsLog(a: unknown, b?: unknown, c?: unknown): void {
    this.log(a, b, c);
    (window as { jsObject?: { log?(...values: unknown[]): void } }).jsObject?.log?.(`---- >${String(a)}`, b, c);
  }

  time(timer: string, message = timer): void {
    this.timers.set(timer, [...(this.timers.get(timer) ?? []), { at: Date.now(), message }]);
  }

  /** Prints how long each step of a timer took, and forgets it. */
  timeEnd(timer: string, message = timer): void {
    const warnAs = (name: string, line: string) => new EngineLogger(name, this.prefix, this.switches).warn(line);
    const marks = this.timers.get(timer);
    if (!marks) return warnAs('timeEnd', `wrong End for "${timer}" timer`);
    this.timers.delete(timer);
    const now = Date.now();
    this.warn(`---------- '${timer}' ----------`);
    for (const [index, mark] of marks.entries())
      warnAs('time', `${mark.message} : ${(marks[index + 1]?.at ?? now) - mark.at}ms`);
    warnAs('time', `total: ${now - marks[0]!.at}ms | ${message}`);
    this.warn('-'.repeat(28));
  }

  protected override print(output: Output, values: readonly unknown[]): void {
    const { enable, main = this } = this.switches;
    const isWanted = enable || output === 'warn' || output === 'error';
    if (isWanted && this.enable() && main === this) super.print(output, values);
  }
}
