/*
 * Turns ids into a lookup map; duplicates collapse into one entry.
 */
import type { IdMap } from '~/vocabulary/payloads';

export const toIdMap = (ids: readonly string[]): IdMap => Object.fromEntries(ids.map((id) => [id, true]));
