import type { PromptRequest } from '~/drawing-core/editor/FenpointPromptEventSender';
import { busEvent } from '~/vocabulary/eventTable';
import type { TaskStartProps } from './tasks/TaskStartProps';

/** The events that the plan engine raises for hosts, in addition to `HostEvents`. */
export const PlanHostEvents = {
  /** A task is to be pinned. Its record is the request's `data`; with a `title` in the answer it gets its pin. */
  taskPrompt: busEvent<[request: PromptRequest<TaskStartProps>]>('simple-task-onpromt'),
  taskPromptCaught: busEvent('simple-task-onpromt-catched'),
  /** A line of known length was drawn. The length is in the plan's coordinates. */
  unitAdded: busEvent<[length: number]>('mea-unit-onadded'),
} as const;
