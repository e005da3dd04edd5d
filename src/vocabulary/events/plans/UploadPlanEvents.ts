import { busEvent, eventTable } from '../../eventTable';
import type { Payloads } from '../../payloads';

/** A file on its way to become a plan. */
export const UploadPlanEvents = eventTable('upload-plan', {
  onStart: busEvent<[upload: Payloads['planUpload']]>(),
  onProgress: busEvent<[upload: Payloads['planUpload']]>(),
  onDone: busEvent<[upload: Payloads['planUpload']]>(),
  onFail: busEvent<[upload: Payloads['planUpload']]>(),
});
