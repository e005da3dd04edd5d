import { Broadcast } from '~/kernel/base/Broadcast';
import { platform } from '~/kernel/base/platform';
import { notify, type NoticeOptions, UNTIL_CLOSED } from '~/kernel/ports/notify';
import { translateText } from '~/kernel/ports/translateText';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { isFromProxy } from '~/server/rest/failures/isFromProxy';
import { CurrentUser } from '~/server/session/CurrentUser';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { sameUser } from '~/server/session/sameUser';
import { UploaderEvents } from '~/vocabulary/events/UploaderEvents';
import { UploadType } from '~/vocabulary/UploadType';
import { codeOf, isRefusal, UploadCodes } from './UploadCodes';

const REMIND_MS = 60_000;
/** Files that fail within this time share a notice. Ten notices at once would push each other away unread. */
const GATHER_MS = 2000;
/** Fewer in a row are common with a weak signal. */
const UNCLEAR_FAILURES = 3;

/** Returns a function that takes a file's name and soon shows it, with the others that have come. */
function tellTogether(key: string, options?: NoticeOptions): (name: string) => void {
  let names: string[] = [];
  return (name) => {
    if (names.push(escapeHtml(name)) > 1) return;
    const isSameUser = sameUser();
    setTimeout(() => {
      if (isSameUser()) notify('error', translateText(key, names.join(', ')), options);
      names = [];
    }, GATHER_MS);
  };
}

/** Tells the user of files that fail, once per file and run, and of those that would be lost with the page. */
export const UploadFailureNotice = {
  install(bus = Broadcast): void {
    const told = new Set<string>();
    const tellOfLost = tellTogether('attachments.errors.lost', UNTIL_CLOSED);
    const tellOfRefused = tellTogether('attachments.errors.refused');
    const tellOfStuck = tellTogether('attachments.errors.notTaken');
    const unclear = new Map<string, number>();
    /**
     * For a large file, the phone does not learn whether the server has refused it or the connection was lost. A proxy
     * may refuse one while its server is being replaced: who is told of that adds the photo again, and has it twice.
     */
    const isUnclear = (failure: unknown) =>
      codeOf(failure) === UploadCodes.noAnswer || (isRefusal(failure) && isFromProxy(failure));
    const isStuck = (id: string) => {
      if (!OnlineCheck.isOnline()) return false;
      const failures = (unclear.get(id) ?? 0) + 1;
      unclear.set(id, failures);
      return failures >= UNCLEAR_FAILURES;
    };
    let remindedAt = -Infinity;
    bus.on(UploaderEvents.onPreprocessDone, ({ data }) => {
      const isKept = !platform.isNative || data.uploadPhotoPath || data.type === UploadType.UPLOAD_FROM_URL;
      if (isKept || performance.now() - remindedAt < REMIND_MS) return;
      remindedAt = performance.now();
      notify('error', 'attachments.errors.notKept');
    });
    bus.on(UploaderEvents.onFailUpload, ({ item, data }) => {
      if (told.has(item.id) || !CurrentUser.itsMe(item.userId)) return;
      let tell: ((name: string) => void) | undefined;
      if (item.status === 'prepare') tell = tellOfLost;
      else if (isUnclear(data)) tell = isStuck(item.id) ? tellOfStuck : undefined;
      else if (isRefusal(data)) tell = codeOf(data) === UploadCodes.taskDeleted ? undefined : tellOfRefused;
      if (!tell) return;
      told.add(item.id);
      tell(item.data.originalName ?? '');
    });
  },
};
