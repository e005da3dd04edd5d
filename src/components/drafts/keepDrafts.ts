import { reaction } from 'mobx';
import { Broadcast } from '~/kernel/base/Broadcast';
import { askBeforeLeaving } from '~/kernel/dom/askBeforeLeaving';
import { sameUser } from '~/server/session/sameUser';
import { PhoneDrafts } from '~/offline-store/storage/PhoneDrafts';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import type { Draft } from './Draft';

const SAVE_AFTER_MS = 500;

async function keepOnPhone(id: string, draft: Draft): Promise<void> {
  const isSameUser = sameUser();
  const text = await PhoneDrafts.read(id);
  if (!isSameUser()) return;
  if (text) draft.takeBack(text);
  const save = (latest: string) => void PhoneDrafts.save(id, latest);
  // A comment that the server has refused may have come into the draft during the read.
  reaction(() => draft.text, save, { delay: SAVE_AFTER_MS, fireImmediately: true });
}

/**
 * Returns what gives each place its draft, by the id of the place. The next user finds none of them. The browser asks before they
 * go with the page, and a phone keeps them.
 */
export function keepDrafts<Kind extends Draft>(create: () => Kind): (id: string) => Kind {
  const drafts = new Map<string, Kind>();
  return (id) => {
    if (!drafts.size) {
      const stopAsking = askBeforeLeaving(() => [...drafts.values()].some(({ hasUnsent }) => hasUnsent));
      Broadcast.one(CalverinEvents.onLogout, () => {
        drafts.clear();
        stopAsking();
      });
    }
    const known = drafts.get(id);
    if (known) return known;
    const draft = create();
    drafts.set(id, draft);
    void keepOnPhone(id, draft);
    return draft;
  };
}
