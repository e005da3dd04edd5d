import type { Release } from '~/kernel/base/Release';

type Close = () => Promise<boolean>;

const open = new Set<Close>();

/** The dialogs in which the user may have entered something. */
export const PageDialogs = {
  /** Until the release, the dialog is open. `close` may ask the user, and returns whether the dialog has closed. */
  add(close: Close): Release {
    open.add(close);
    return () => void open.delete(close);
  },

  /**
   * To be called before a link or a notice from outside the app opens a page: asked afterwards, the user would no longer see what the
   * question is about. Returns false if he wants to stay.
   */
  async closeAll(): Promise<boolean> {
    const answers = await Promise.all([...open].map((close) => close()));
    return answers.every(Boolean);
  },
};
