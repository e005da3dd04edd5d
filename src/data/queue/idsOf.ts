import type { CommandDto } from './CommandDto';

/** The entities that a command writes. */
export const idsOf = ({ data, entityId }: CommandDto): string[] => (Array.isArray(data) ? data : [entityId]);
