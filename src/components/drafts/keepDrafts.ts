import { reaction } from 'mobx';
import { askBeforeLeaving } from '~/kernel/dom/askBeforeLeaving';
import { CurrentUser } from '~/server/session/CurrentUser';
import { sameUser } from '~/server/session/sameUser';
import { PhoneDrafts } from '~/offline-store/storage/PhoneDrafts';
import type { Draft } from './Draft';

const SAVE_AFTER_MS = 500;

async function keepOnPhone(id: string, draft: Draft): Promise<void> {
  const isSameUser = sameUser();
  const text = await PhoneDrafts.read(id);
  if (!isSameUser()) return;
  if (text) draft.takeBack(text);
  // A message may fail after the next user has logged in.
  const save = (latest: string) => void (isSameUser() && PhoneDrafts.save(id, latest));
  // A comment that the server has refused may have come into the draft during the read.
  reaction(() => draft.unsentText, save, { delay: SAVE_AFTER_MS, fireImmediately: true });
}

/**
 * Returns what gives each place its draft, by the id of the place. The next user finds none of them, but they wait for the next session of
 * their own user. The browser asks before they go with the page, and a phone keeps them.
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
    void keepOnPhone(id, draft);
    return draft;
  };
}
