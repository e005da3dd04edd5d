import { reaction } from 'mobx';
import { onEvents } from '~/kernel/base/onEvents';
import { platform } from '~/kernel/base/platform';
import type { Release } from '~/kernel/base/Release';
import { CurrentUser } from '~/server/session/CurrentUser';
import { sameUser } from '~/server/session/sameUser';
import { DraftStorage } from '~/offline-store/storage/DraftStorage';
import { Notify } from '~/components/notices/Notify';
import { DeviceEvents } from '~/vocabulary/events/DeviceEvents';

const SAVE_AFTER_MS = 500;
/** For the notice that entries have returned. It closes with their place. */
export const RETURNED = { about: 'returned entries' };

/** The places where somebody is writing now. A form can open one of its own kind over itself. */
const taken = new Set<string>();

interface Writing {
  /** Returns all that would be lost with the app, or an empty text. */
  getText: () => string;
  /** Gets what an earlier run of the app, or an earlier session, has left. */
  restore: (text: string) => unknown;
}

/**
 * Keeps what the user is writing at this place: on a phone in a file, in a browser as long as the tab is there. The
 * returned function ends that and removes the text, unless the session has ended before.
 */
export function keepWriting(place: string, { getText, restore }: Writing): Release {
  const key = `${CurrentUser.getUserId()} ${place}`;
  if (taken.has(key)) return () => {};
  taken.add(key);
  const isSameUser = sameUser();
  let isEnded = false;
  let stop: Release = () => {};
  let endPause: Release = () => {};
  const isCurrent = () => !isEnded && isSameUser();
  // A message may fail after the next user has logged in.
  const save = (text: string) => void (isSameUser() && DraftStorage.save(place, text));

  const keep = () => {
    stop();
    // A checklist sends each answer at once, and in a browser the session may end with that request.
    const delay = platform.isNative ? SAVE_AFTER_MS : 0;
    stop = reaction(getText, save, { delay, fireImmediately: true });
  };

  async function start(): Promise<void> {
    const text = await DraftStorage.read(place);
    if (text && isCurrent()) await restore(text);
    // A comment that the server has refused may have come into its draft meanwhile.
    if (!isCurrent()) return;
    keep();
    // The phone may end the app within the delay. Its next start would take an older text for one that was not saved.
    endPause = onEvents(DeviceEvents.pause, keep);
  }

  void start();
  return () => {
    isEnded = true;
    taken.delete(key);
    endPause();
    stop();
    save('');
    Notify.close(RETURNED.about);
  };
}
