import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import { onEvents } from './onEvents';
import type { Release } from './Release';

/**
 * Runs `start` at each `onShow`. Everything it returns is released at `onHide`, at logout, and before the next
 * `onShow`. The result can be given to `hostPage` as the screen.
 */
export function whileShown(start: () => readonly Release[]): { onShow: () => void; onHide: () => void } {
  const releases: Release[] = [];
  const onHide = () => {
    for (const release of releases.splice(0)) release();
  };
  const onShow = () => {
    onHide();
    releases.push(onEvents(CalverinEvents.onLogout, onHide), ...start());
  };
  return { onShow, onHide };
}
