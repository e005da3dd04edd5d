import type { Engine } from '~/drawing-core/engine/Engine';
import { HoldOver } from '~/drawing-core/engine/HoldOver';
import { CafmEvents } from '../engine/CafmEvents';
import { BatchCmdClass } from './BatchCmdClass';

declare module '~/drawing-core/engine/Engine' {
  interface EngineComponents {
    batch?: BatchRunner;
  }
}

/** A call of a method by its name. */
export interface BatchEntry {
  method: string;
  /** Null in the JSON of some hosts. */
  args?: readonly unknown[] | null;
}

/** Calls methods one after another, until one fails. */
export class BatchRunner {
  private Command = BatchCmdClass;
  private owner: object = {};
  private current: BatchCmdClass | undefined;

  constructor(private readonly engine: Engine) {}

  baseCmd(Command = this.Command): typeof BatchCmdClass {
    return (this.Command = Command);
  }

  /** Gets or sets the object whose methods are called. */
  context(context = this.owner): object {
    return (this.owner = context);
  }

  /** The command that runs now, or next. */
  getCurrentCmd(): BatchCmdClass | undefined {
    return this.current;
  }

  /** Begins at once. A method that returns a `HoldOver` has ended when that settles. */
  executeBatch(entries: readonly BatchEntry[], delayMs = 0): HoldOver {
    const { engine, owner: context } = this;
    const completed = new HoldOver();
    const results: unknown[] = [];
    let isReady = false;
    let isLooping = false;

    const complete = (error: unknown) => {
      this.current = undefined;
      const report = { error, result: results };
      engine.bus.trig(CafmEvents.batch.competed, report);
      return error ? completed.reject(report) : completed.resolve(report);
    };

    /** A loop, because commands that end at once would otherwise call each other until the stack is full. */
    const proceed = () => {
      isReady = true;
      if (isLooping) return;
      isLooping = true;
      while (isReady) {
        isReady = false;
        this.current = commands[results.length];
        if (this.current) this.current.run();
        else complete(false);
      }
      isLooping = false;
    };

    const makeCommand = ({ method, args: given }: BatchEntry) => {
      const args = given ?? [];
      const next = (error: unknown, result: unknown) => {
        results.push(result);
        if (error) return void complete(error);
        engine.bus.trig(CafmEvents.batch.cmdExecuted, { methodName: method, error: false, args, result });
        this.current = commands[results.length];
        if (delayMs && this.current) setTimeout(proceed, delayMs);
        else proceed();
      };
      return new this.Command(engine, method, args, { context, next });
    };

    if (!Array.isArray(entries)) return complete(true);
    const commands = (entries as readonly BatchEntry[]).filter((entry) => entry?.method).map(makeCommand);
    proceed();
    return completed;
  }
}
