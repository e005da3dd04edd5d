import { Trackman } from './Trackman';
import type { UsageFeedClass } from './UsageFeed';

export interface RuleDefinition {
  /** Called once, when tracking starts. */
  onStart?(events: Pick<UsageFeedClass, 'on'>): void;
}

export interface TrackmanRule extends RuleDefinition {
  /** Records a usage event of the rule's category. */
  event(action: string, label?: string, value?: number): void;
}

/** A rule owns one category of usage events. In the functions of its definition, `this` is the rule. */
export function createTrackmanRule<Definition extends object>(
  category: string,
  definition: Definition & RuleDefinition & ThisType<TrackmanRule>,
): Definition & TrackmanRule {
  const event: TrackmanRule['event'] = (action, label, value) => Trackman.event({ category, action, label, value });
  return { ...definition, event };
}
