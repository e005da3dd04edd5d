import { Helper } from '~/kernel/Helper';
import { RestService } from '~/server/rest/RestService';
import type { RuleDefinition } from './createTrackmanRule';
import { ProjectRule } from './ProjectRule';
import { PsdRule } from './PsdRule';
import { RouteRule } from './RouteRule';
import { startWebCounter } from './startWebCounter';
import { SystemRule } from './SystemRule';
import { Trackman } from './Trackman';
import { UsageFeed } from './UsageFeed';
import { userActionAnalytics } from './userActionAnalytics';

/** The rules that listen to events. The others are called by the screens and need no start. */
const LISTENING_RULES: readonly RuleDefinition[] = [SystemRule, RouteRule, PsdRule, ProjectRule];

/** Starts the three channels, and gives them what has happened since the start of the app. */
export function startUsageTracking(): void {
  Trackman.install();
  for (const rule of LISTENING_RULES) rule.onStart?.(UsageFeed);
  userActionAnalytics.init(new RestService());
  // The counter reads the address by itself, and the token of a reset link stays there until the app starts.
  Helper.onStartEnd(() => UsageFeed.whenReleased(startWebCounter));
  UsageFeed.release();
}
