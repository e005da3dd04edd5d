import { platform } from '~/kernel/base/platform';
import { CurrentUser } from '~/server/session/CurrentUser';
import { unsentLists } from './unsentLists';

/**
 * What the user is writing on a phone, by its place, such as the id of a task. The phone ends the app when another one needs the memory,
 * as the camera does, and the text would be gone.
 */
export const PhoneDrafts = {
  /** Returns the text of an earlier run of the app, or an empty one. */
  async read(place: string): Promise<string> {
    if (!platform.isNative) return '';
    const drafts = await unsentLists.drafts.read();
    return drafts.find((draft) => draft.place === place && CurrentUser.itsMe(draft.userId))?.text ?? '';
  },

  /** Whether the user has any, as far as the phone has read them. */
  hasAny: (userId: string | null): boolean => unsentLists.drafts.known.some((draft) => draft.userId === userId),

  /** An empty text removes the draft. */
  async save(place: string, text: string): Promise<void> {
    const userId = CurrentUser.getUserId();
    if (!platform.isNative || !userId) return;
    await unsentLists.drafts.change((drafts) => {
      const others = drafts.filter((draft) => draft.place !== place || draft.userId !== userId);
      if (text) return [...others, { place, userId, text }];
      return others.length < drafts.length ? others : drafts;
    });
  },
};
