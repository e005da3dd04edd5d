import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import type { PartData } from '~/drawing-core/parts/FigureData';
import { busEvent } from '~/vocabulary/eventTable';

/** The events that the CAFM engine raises for hosts, in addition to `HostEvents`. */
export const CafmHostEvents = {
  /** A pin was tapped. */
  pinTapped: busEvent<[figure: PartData]>('tooltip-on-tap'),
  markAdded: busEvent<[part: BasePartClass]>('anno-el-added'),
  /** The user has finished moving, resizing or turning a mark or a label. */
  editingEnded: busEvent<[part: BasePartClass]>('editor-ge-changed'),
} as const;
