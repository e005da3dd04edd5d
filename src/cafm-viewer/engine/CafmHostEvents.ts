import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import { busEvent } from '~/vocabulary/eventTable';

/** The events that the CAFM engine raises for hosts, in addition to `HostEvents`. */
export const CafmHostEvents = {
  markAdded: busEvent<[part: BasePartClass]>('anno-el-added'),
} as const;
