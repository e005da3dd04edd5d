import { checkboards } from '../../sample/checkboards.ts';
import { Topic } from '../../Topic.ts';

/** Boards on which work is accepted place by place. */
export const checkboard = new Topic({ sample: () => ({ items: checkboards }) });
