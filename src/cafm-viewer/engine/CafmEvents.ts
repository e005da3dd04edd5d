import { engineEventTables } from '~/drawing-core/engine/EngineEvents';
import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import { busEvent, eventTable } from '~/vocabulary/eventTable';

/** The events that only the CAFM engine's components raise on its bus. */
export const CafmEvents = {
  /** A mark was added: by the user, by the host, or by undoing its removal. */
  mark: eventTable('anno-create', { added: busEvent<[part: BasePartClass]>() }, engineEventTables),
} as const;
