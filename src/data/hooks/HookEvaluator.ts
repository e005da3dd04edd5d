import { ScriptWorld } from './ScriptWorld';

/** Takes one value and returns one; both are plain data, since only JSON crosses. */
export type HookFunction = (argument?: unknown) => unknown;

const TIME_LIMIT_MS = 1000;

/**
 * Runs the function texts that servers supply. They see their argument and lodash, nothing of the app, the page or the
 * network. After an asynchronous start everything is synchronous, since setters of entities call hooks.
 */
export class HookEvaluator {
  private world?: ScriptWorld;
  private starting?: Promise<void>;

  constructor(private readonly timeLimitMs = TIME_LIMIT_MS) {}

  /** Loads the engine once; after a failure the next call tries again. */
  start(): Promise<void> {
    this.starting ??= ScriptWorld.open(this.timeLimitMs).then(
      (world) => void (this.world = world),
      (failure: unknown) => {
        this.starting = undefined;
        throw failure;
      },
    );
    return this.starting;
  }

  /** Makes a function of its text; fails when that is no valid expression. */
  compile(text: string): HookFunction {
    this.use((world) => world.compile(text));
    return (argument) => {
      const json = JSON.stringify(argument) as string | undefined;
      const result = this.use((world) => world.call(text, json));
      return result === undefined ? undefined : JSON.parse(result);
    };
  }

  private use<Result>(work: (world: ScriptWorld) => Result): Result {
    const { world } = this;
    if (!world) throw new Error('The hook evaluator has not been started');
    try {
      return work(world);
    } finally {
      if (world.isBroken) this.startAnew();
    }
  }

  private startAnew(): void {
    this.world = this.starting = undefined;
    this.start().catch(() => {});
  }
}

export const hookEvaluator = new HookEvaluator();
