import { platform } from '~/kernel/base/platform';
import { LsStorage } from '~/kernel/storage/LsStorage';
import { sessionStore } from '~/kernel/storage/sessionStore';
import { CurrentUser } from '~/server/session/CurrentUser';
import { phoneLists } from './phoneLists';

/** By user and place. */
const ofPage = new Map<string, string>();
/** The same, for the next page of this tab. */
const leftByPage = new LsStorage<[key: string, text: string][]>('left-drafts', sessionStore);
const keyOf = (place: string) => `${CurrentUser.getUserId()} ${place}`;

/**
 * Takes over what the former page has left. A page that was only hidden keeps its own texts: they are newer, and one
 * may have been sent.
 */
function takeLeft(): void {
  for (const [key, text] of new Map(leftByPage.read())) if (!ofPage.has(key)) ofPage.set(key, text);
  leftByPage.clear();
}

/**
 * What the user is writing, by its place, such as the id of a task. The phone ends the app when another one needs the
 * memory, as the camera does, and the text would be gone. A browser keeps it as long as the tab: for a page that is
 * loaded again, and for the next login after a session that has ended.
 */
export const DraftStorage = {
  /** The browser of a phone ends hidden pages without asking, too, and loads them again when the user returns. */
  install(): void {
    if (platform.isNative) return;
    document.addEventListener('visibilitychange', () => (document.hidden ? DraftStorage.leavePage() : takeLeft()));
  },

  /** Returns the text of an earlier run of the app, or session, or an empty one. */
  async read(place: string): Promise<string> {
    if (!platform.isNative) {
      takeLeft();
      return ofPage.get(keyOf(place)) ?? '';
    }
    const drafts = await phoneLists.drafts.read();
    return drafts.find((draft) => draft.place === place && CurrentUser.itsMe(draft.userId))?.text ?? '';
  },

  /**
   * Call it before the app leaves its page for single sign-on, which returns to a new one, and perhaps without a login.
   */
  leavePage: (): void => leftByPage.save([...new Map([...(leftByPage.read() ?? []), ...ofPage])]),

  /** Whether the user has any, as far as the phone has read them. */
  hasAny: (userId: string | null): boolean => phoneLists.drafts.known.some((draft) => draft.userId === userId),

  /** An empty text removes the draft. */
  async save(place: string, text: string): Promise<void> {
    const userId = CurrentUser.getUserId();
    if (!userId) return;
    if (!platform.isNative) {
      ofPage.set(keyOf(place), text);
      // An issue may be created after the user has left the page, and would otherwise return as a new one.
      if (document.hidden) DraftStorage.leavePage();
      return;
    }
    await phoneLists.drafts.change((drafts) => {
      const others = drafts.filter((draft) => draft.place !== place || draft.userId !== userId);
      if (text) return [...others, { place, userId, text }];
      return others.length < drafts.length ? others : drafts;
    });
  },
};
