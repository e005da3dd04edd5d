import { onEvents } from '~/kernel/base/onEvents';
import type { Release } from '~/kernel/base/Release';
import { notify } from '~/kernel/ports/notify';
import { guid } from '~/kernel/values/guid';
import { translate } from '~/i18n/translate';
import { sameUser } from '~/server/session/sameUser';
import { Notify } from '~/components/notices/Notify';
import { UploadPlanEvents } from '~/vocabulary/events/plans/UploadPlanEvents';
import { PlanUploads } from './PlanUploads';

const SECTION = 'project.psd.t';

/**
 * For a page that does not list its uploads: says once that these files are on their way, and once that they have arrived. Each
 * failure is shown when it happens.
 */
export function announceUploads(files: readonly File[]): void {
  const isSameUser = sameUser();
  const waiting = new Set(files.map((file) => PlanUploads.ofFile(file)?.entry.id));
  const about = guid();
  let stored = 0;
  const follow = (event: typeof UploadPlanEvents.onDone | typeof UploadPlanEvents.onFail): Release =>
    onEvents(event, ({ id }) => {
      if (!waiting.delete(id)) return;
      if (event === UploadPlanEvents.onDone) stored++;
      if (waiting.size) return;
      releases.forEach((release) => release());
      Notify.close(about);
      if (!stored || !isSameUser()) return;
      const key = stored === files.length ? 'upload.done' : 'upload.partlyDone';
      notify('success', translate.getTranslate(key, SECTION, stored, files.length));
    });
  const releases = [follow(UploadPlanEvents.onDone), follow(UploadPlanEvents.onFail)];
  notify('info', translate.getTranslate('upload.started', SECTION), { about });
}
