/*
 * Gives hosts the operations that run lists of commands, and passes the runner's events on to the
 * host's handlers. The runner reports on the engine's bus, and the listeners set up for each batch
 * turn these events into the reports that hosts receive.
 */
import { HoldOver } from '~/drawing-core/engine/HoldOver';
import type { BatchEntry } from '../batches/BatchRunner';
import type { CafmEngine } from '../engine/CafmEngine';
import { CafmEvents } from '../engine/CafmEvents';
import type { BatchOperations, CafmHost } from './CafmHost';

const LISTENERS = '.cafmBatches';

/** What is no JSON is passed on, and makes the batch fail. */
function readCommands(commands: string): unknown {
  try {
    return JSON.parse(commands);
  } catch {
    return commands;
  }
}

/** Runs lists of the other operations. */
export function batchOperations(cafm: CafmHost, { batch, bus }: CafmEngine): BatchOperations {
  const { events } = cafm;
  batch!.context(cafm);
  return {
    wait(ms = 0) {
      const waited = new HoldOver();
      setTimeout(() => waited.resolve(), ms);
      return waited;
    },

    getCurrentBatchCommand: () => batch!.getCurrentCmd(),

    ExecuteBatch(given, delayMs) {
      const commands = typeof given === 'string' ? readCommands(given) : given;
      // Removes the listeners of the previous call. Otherwise a second batch would be reported
      // twice, a third one three times.
      bus.off(LISTENERS);
      bus.on(CafmEvents.batch.cmdExecuted, LISTENERS, ({ methodName, args, result }) => {
        events.onCommandExecutionComplete({ methodName, status: 'success', args, result });
      });
      bus.on(CafmEvents.batch.competed, LISTENERS, ({ error, result: commandResults }) => {
        const message = `The operations batch was executed ${error ? 'with errors' : 'successfully'}.`;
        events.onBatchExecutionComplete({ status: error ? 'error' : 'success', message, commandResults });
      });
      // This comes after the listeners are set, since a batch whose commands answer at once is
      // over before this returns.
      batch!.executeBatch(commands as readonly BatchEntry[], delayMs);
    },
  };
}
