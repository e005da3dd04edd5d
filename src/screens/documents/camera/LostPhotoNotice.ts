import { Broadcast } from '~/kernel/base/Broadcast';
import { notify, UNTIL_CLOSED } from '~/kernel/ports/notify';
import { DraftStorage } from '~/offline-store/storage/DraftStorage';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';

/** The place of a draft that is there while the phone's camera is open. */
const OPEN_CAMERA = 'open camera';

/** A phone that needs the memory ends the app behind its camera. The photo is then in the phone's album only. */
export const LostPhotoNotice = {
  setCameraOpen: (isOpen: boolean): void => void DraftStorage.save(OPEN_CAMERA, isOpen ? 'open' : ''),

  install(): void {
    Broadcast.on(CalverinEvents.onLogin, async ({ appStarted }) => {
      if (!(await DraftStorage.read(OPEN_CAMERA))) return;
      // After a session that has ended behind the camera, the issue has its photo.
      if (appStarted) notify('warning', 'camera.lostPhoto', UNTIL_CLOSED);
      LostPhotoNotice.setCameraOpen(false);
    });
  },
};
