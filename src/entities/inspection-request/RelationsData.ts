import type { RELATION_TYPE } from '~/vocabulary/RELATION_TYPE';

/** How two users or entities belong together, by their ids joined with "_". */
export type RelationsData = Record<string, Partial<Record<RELATION_TYPE, true>>>;
