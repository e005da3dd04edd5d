import { engineEventTables } from '~/drawing-core/engine/EngineEvents';
import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import { busEvent, eventTable } from '~/vocabulary/eventTable';

/** A command of a batch that went well. */
export interface CommandOutcome {
  methodName: string;
  error: false;
  args: readonly unknown[];
  result: unknown;
}

export interface BatchOutcome {
  /** What the last command failed with, or false. */
  error: unknown;
  /** One for each command that ended, in order. */
  result: readonly unknown[];
}

/** The events that only the CAFM engine's components raise on its bus. */
export const CafmEvents = {
  /** A mark was added: by the user, by the host, or by undoing its removal. */
  mark: eventTable('anno-create', { added: busEvent<[part: BasePartClass]>() }, engineEventTables),
  batch: eventTable(
    'batch',
    { cmdExecuted: busEvent<[outcome: CommandOutcome]>(), competed: busEvent<[outcome: BatchOutcome]>() },
    engineEventTables,
  ),
  /** The user has finished changing a mark or a label. */
  editing: eventTable('group-editing', { changed: busEvent<[part: BasePartClass]>() }, engineEventTables),
} as const;
