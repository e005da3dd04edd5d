import { Broadcast } from '~/kernel/base/Broadcast';
import { trackAction } from '~/kernel/ports/trackAction';
import { trackError } from '~/kernel/ports/trackError';
import { trackTime } from '~/kernel/ports/trackTime';
import { trackUploadStart } from '~/kernel/ports/trackUploadStart';
import { ErrorsRule } from '~/screens/usage-tracking/ErrorsRule';
import { PlanActivityRule } from '~/screens/usage-tracking/PlanActivityRule';
import { startUsageTracking } from '~/screens/usage-tracking/startUsageTracking';
import { TimeTracking } from '~/screens/usage-tracking/TimeTracking';
import { userActionAnalytics } from '~/screens/usage-tracking/userActionAnalytics';
import { type UploadCopy, UploaderEvents } from '~/vocabulary/events/UploaderEvents';

function logUploadFailure({ progressTotal: t, progressDone: d }: UploadCopy, failure: object): void {
  const { clientCode: cc, code: sc, message: m } = failure as Record<string, unknown>;
  PlanActivityRule.logAttachUploadFail(JSON.stringify({ t, d, cc, sc, m }));
}

let isStarted = false;

/** Only the first call counts. */
export function startAnalytics(): void {
  if (isStarted) return;
  isStarted = true;
  trackAction.fill((...event) => userActionAnalytics.logEvent(...event));
  trackError.fill((text) => ErrorsRule.logError(text));
  trackTime.fill((record) => TimeTracking.logTimeTracking(record));
  trackUploadStart.fill(() => PlanActivityRule.logAttachUploadStart());
  Broadcast.on(UploaderEvents.onDoneUpload, () => PlanActivityRule.logAttachUploadDone());
  Broadcast.on(UploaderEvents.onFailUpload, ({ item, data }) => data && logUploadFailure(item, data));
  startUsageTracking();
}
