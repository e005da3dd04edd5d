import { engineEventTables } from '~/drawing-core/engine/EngineEvents';
import { eventTable } from '~/vocabulary/eventTable';

/** What only the plan engine's tools raise on its bus. */
export const PlanEvents = {
  /** The text tool needs its text (the prompt request). */
  text: eventTable('anno-text', ['onPrompt', 'onPromptCatched'], engineEventTables),
  /** A line of known length was drawn (its length in the plan's coordinates). */
  unit: eventTable('anno-mea-unit', ['onAdded'], engineEventTables),
} as const;
