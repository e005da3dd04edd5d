import { Broadcast } from '~/kernel/base/Broadcast';
import { askBeforeLeaving } from '~/kernel/dom/askBeforeLeaving';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import type { Draft } from './Draft';

/**
 * Returns what gives each place its draft, by the id of the place. The next user finds none of them. The browser asks before they
 * go with the page.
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
    const draft = drafts.get(id) ?? create();
    drafts.set(id, draft);
    return draft;
  };
}
