import { Broadcast } from '~/kernel/base/Broadcast';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { ScriptWorld } from './ScriptWorld';

/** Takes one value and returns one; both are plain data, since only JSON crosses. */
export type HookFunction = (argument?: unknown) => unknown;

/**
 * Only checked between steps of a script: a single built-in call, such as `Array(2**32-1).includes(1)`, can take
 * longer.
 */
const TIME_LIMIT_MS = 1000;

/**
 * Runs the function texts that servers supply. They see their argument and lodash, nothing of the app, the page or the
 * network. After an asynchronous start everything is synchronous, since setters of entities call hooks.
 */
export class HookEvaluator {
  private world?: ScriptWorld;
  private starting?: Promise<void>;

  constructor(private readonly timeLimitMs = TIME_LIMIT_MS) {}

  /** Loads the engine once a session; after a failure the next call tries again. */
  start(): Promise<void> {
    this.starting ??= ScriptWorld.open(this.timeLimitMs).then(
      (world) => {
        this.world = world;
        // Its memory holds the last argument: what the user has filled in.
        Broadcast.one(CalverinEvents.onLogout, () => (this.world = this.starting = undefined));
      },
      (failure: unknown) => {
        this.starting = undefined;
        throw failure;
      },
    );
    return this.starting;
  }

  /** Makes a function of its text. Throws if the text is not a valid expression. */
  compile(text: string): HookFunction {
    const { world } = this;
    if (!world) throw new Error('The hook evaluator has not been started');
    world.compile(text);
    return (argument) => {
      const result = world.call(text, JSON.stringify(argument) as string | undefined);
      return result === undefined ? undefined : JSON.parse(result);
    };
  }
}

export const hookEvaluator = new HookEvaluator();
