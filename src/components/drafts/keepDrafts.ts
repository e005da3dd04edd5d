import { Broadcast } from '~/kernel/base/Broadcast';
import { CalverinEvents } from '~/vocabulary/events/pages/CalverinEvents';
import type { Draft } from './Draft';

/** Returns what gives each place its draft, by the id of the place. The next user finds none of them. */
export function keepDrafts<Kind extends Draft>(create: () => Kind): (id: string) => Kind {
  const drafts = new Map<string, Kind>();
  return (id) => {
    if (!drafts.size) Broadcast.one(CalverinEvents.onLogout, () => drafts.clear());
    const draft = drafts.get(id) ?? create();
    drafts.set(id, draft);
    return draft;
  };
}
