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

  /** An empty text removes the draft. */
  async save(place: string, text: string): Promise<void> {
    const userId = CurrentUser.getUserId();
    if (!platform.isNative || !userId) return;
    const drafts = await unsentLists.drafts.read();
    const others = drafts.filter((draft) => draft.place !== place || draft.userId !== userId);
    if (text) await unsentLists.drafts.save([...others, { place, userId, text }]);
    else if (others.length < drafts.length) await unsentLists.drafts.save(others);
  },
};
