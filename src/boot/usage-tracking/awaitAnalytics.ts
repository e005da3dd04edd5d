import { CommonLogger } from '~/kernel/base/CommonLogger';
import { AppConfig } from '~/kernel/config/AppConfig';
import { UseConfig } from '~/kernel/config/UseConfig';
import type { Port } from '~/kernel/ports/port';
import { trackAction } from '~/kernel/ports/trackAction';
import { trackError } from '~/kernel/ports/trackError';
import { trackTime } from '~/kernel/ports/trackTime';
import { trackUploadStart } from '~/kernel/ports/trackUploadStart';
import { UsageFeed } from '~/screens/usage-tracking/UsageFeed';

/** Queues the port's calls. They are made again after `startAnalytics` has given the port its real implementation. */
function queueCalls<Args extends unknown[]>(port: Port<(...args: Args) => void>): void {
  port.fill((...args) => UsageFeed.whenReleased(() => port(...args)));
}

/**
 * Queues what analytics is to record until its code is there. That comes with the pages behind the login, or sooner if
 * a service is configured that also hears of visitors who never log in.
 */
export function awaitAnalytics(): void {
  UsageFeed.install();
  queueCalls(trackAction);
  queueCalls(trackError);
  queueCalls(trackTime);
  queueCalls(trackUploadStart);
  UseConfig.on(() => {
    if (!AppConfig.trackman?.key && !AppConfig.metrics.yaId) return;
    import('./startAnalytics')
      .then(({ startAnalytics }) => startAnalytics())
      .catch((failure: unknown) => CommonLogger.warn('analytics could not be started', failure));
  });
}
