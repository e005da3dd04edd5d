import { Broadcast } from '~/kernel/base/Broadcast';
import { OnlineCheck } from '~/server/session/OnlineCheck';
import { MspTaskCommandChannel } from '~/offline-store/ms-project/MspTaskCommandChannel';
import { MspTasksCollection } from '~/offline-store/ms-project/MspTasksCollection';
import { ProjectsLoading } from '~/offline-store/store/pulls/ProjectsLoading';
import { Stream } from '~/offline-store/stream/Stream';
import { MspTasksEvents } from '~/vocabulary/events/entities/MspTasksEvents';
import { OnlineCheckEvents } from '~/vocabulary/events/OnlineCheckEvents';
import { StreamEvents } from '~/vocabulary/events/StreamEvents';

let isPageShown = false;

const isDue = () =>
  OnlineCheck.isOnline() && !Stream.getQueue().length && ProjectsLoading.isLoaded() && MspTasksCollection.isOutdated();

/**
 * A load covers the screen and replaces all data. So it waits until somebody looks at the schedules, and until all
 * changes of this device have been sent.
 */
function reloadIfOutdated(isWanted = () => isPageShown): void {
  const isWantedNow = () => isWanted() && isDue();
  if (isWantedNow()) void ProjectsLoading.startLoadAfterTyping(isWantedNow);
}

/** Loads the user's data again when the schedules on the device lack something that no event brings. */
export const SchedulesReload = {
  install(): void {
    Broadcast.on(StreamEvents.onCmdRefused, ({ data }) => {
      // The refused value or comment still stands on the screen.
      if (MspTaskCommandChannel.isOfSchedule(data)) Broadcast.trig(MspTasksEvents.onOutdated);
    });
    Broadcast.on([MspTasksEvents.onOutdated, OnlineCheckEvents.online, StreamEvents.onCmdPublishDone], () =>
      reloadIfOutdated(),
    );
  },

  onPageShown(): void {
    isPageShown = true;
    reloadIfOutdated();
  },

  onPageHidden(): void {
    isPageShown = false;
  },

  /** For the pages of a single task, whose schedule may have been restored since the last load. */
  loadIfMissing(taskId: string, isShown: () => boolean): void {
    reloadIfOutdated(() => isShown() && !MspTasksCollection.getItemById(taskId));
  },
};
