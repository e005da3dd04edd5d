import { Broadcast } from '~/kernel/base/Broadcast';
import { notify } from '~/kernel/ports/notify';
import { translateText } from '~/kernel/ports/translateText';
import { escapeHtml } from '~/kernel/text/escapeHtml';
import { CurrentUser } from '~/server/session/CurrentUser';
import { UploaderEvents } from '~/vocabulary/events/UploaderEvents';
import { codeOf, isRefusal, UploadCodes } from './UploadCodes';

/** Tells the user once per file and run: a refused upload is tried again and again. */
export const UploadFailureNotice = {
  install(bus = Broadcast): void {
    const told = new Set<string>();
    bus.on(UploaderEvents.onFailUpload, ({ item, data }) => {
      if (told.has(item.id) || !CurrentUser.itsMe(item.userId)) return;
      const isLost = item.status === 'prepare';
      if (!isLost && (!isRefusal(data) || codeOf(data) === UploadCodes.taskDeleted)) return;
      told.add(item.id);
      const name = escapeHtml(item.data.originalName ?? '');
      notify('error', translateText(isLost ? 'attachments.errors.lost' : 'attachments.errors.refused', name));
    });
  },
};
