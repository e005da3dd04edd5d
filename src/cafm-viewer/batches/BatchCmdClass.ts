import type { Engine } from '~/drawing-core/engine/Engine';
import { HoldOver } from '~/drawing-core/engine/HoldOver';

interface BatchCmdOptions {
  /** The object whose method is called. */
  context: object;
  /** Receives the outcome. `error` is false if all went well. */
  next(error: unknown, result?: unknown): void;
}

/** One call of a batch. */
export class BatchCmdClass {
  private state: 'created' | 'running' | 'done' | 'fail' = 'created';
  private readonly logger;

  constructor(
    engine: Engine,
    private readonly methodName: string,
    private readonly args: readonly unknown[],
    private readonly options: BatchCmdOptions,
  ) {
    this.logger = engine.log('batch-cmd');
  }

  run(): void {
    this.state = 'running';
    this.logger.winJsLog(this.methodName);
    let result: unknown;
    try {
      result = this.call();
    } catch (failure) {
      this.logger.error(this.methodName, String(failure));
      return this.next(failure);
    }
    if (result instanceof HoldOver) result.then(() => this.next(result.isFail));
    else this.next(false, result);
  }

  /** Ends the command. */
  next(error: unknown, result?: unknown): void {
    this.state = error ? 'fail' : 'done';
    this.options.next(error, result);
  }

  getState(): string {
    return this.state;
  }

  getMethodName(): string {
    return this.methodName;
  }

  getArgs(): readonly unknown[] {
    return this.args;
  }

  private call(): unknown {
    const { context } = this.options;
    const method: unknown = Reflect.get(context, this.methodName);
    if (typeof method !== 'function') throw new Error('there is no such operation');
    return Reflect.apply(method, context, this.args);
  }
}
