import type { PromptRequest } from '~/drawing-core/editor/FenpointPromptEventSender';
import { engineEventTables } from '~/drawing-core/engine/EngineEvents';
import { busEvent, eventTable } from '~/vocabulary/eventTable';
import type { TaskStartProps } from './tasks/TaskStartProps';

/** The events that only the plan engine's tools raise on its bus. */
export const PlanEvents = {
  /** A task is to be pinned, and needs its title. */
  task: eventTable(
    'simple-task',
    { onPrompt: busEvent<[request: PromptRequest<TaskStartProps>]>(), onPromptCatched: busEvent() },
    engineEventTables,
  ),
  /** A line of known length was drawn. The length is in the plan's coordinates. */
  unit: eventTable('anno-mea-unit', { onAdded: busEvent<[length: number]>() }, engineEventTables),
} as const;
