import { askBeforeLeaving } from '~/kernel/dom/askBeforeLeaving';
import { CurrentUser } from '~/server/session/CurrentUser';
import type { Draft } from './Draft';
import { keepWriting } from './keepWriting';

/**
 * Returns what gives each place its draft, by the id of the place. Drafts wait for the next session of their own user.
 */
export function keepDrafts<Kind extends Draft>(create: () => Kind): (id: string) => Kind {
  const byUser = new Map<string | null, Map<string, Kind>>();
  const getDrafts = () => {
    const userId = CurrentUser.getUserId();
    const drafts = byUser.get(userId) ?? new Map<string, Kind>();
    byUser.set(userId, drafts);
    return drafts;
  };
  let isAsking = false;
  return (id) => {
    if (!isAsking) askBeforeLeaving(() => [...getDrafts().values()].some(({ hasUnsent }) => hasUnsent));
    isAsking = true;
    const drafts = getDrafts();
    const known = drafts.get(id);
    if (known) return known;
    const draft = create();
    drafts.set(id, draft);
    keepWriting(id, {
      getText: () => (draft.hasUnsent ? draft.unsentText : ''),
      restore: (text) => draft.takeBack(text),
    });
    return draft;
  };
}
