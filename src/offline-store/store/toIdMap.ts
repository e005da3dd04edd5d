import type { IdMap } from './PullData';

export const toIdMap = (ids: readonly string[]): IdMap => Object.fromEntries(ids.map((id) => [id, true]));
