import type { Release } from '~/kernel/base/Release';

type Close = () => Promise<boolean>;

const open = new Set<Close>();

/** The dialogs in which the user may have entered something. */
export const PageDialogs = {
  /** Until the release, the dialog is open. `close` may ask the user, and returns whether the dialog has closed. */
  add(close: Close): Release {
    let end!: (hasClosed: true) => void;
    const gone = new Promise<true>((resolve) => (end = resolve));
    // A `close` that waits for a save may never hear of its end, with which the dialog goes.
    const entry = () => Promise.race([close(), gone]);
    open.add(entry);
    return () => {
      open.delete(entry);
      end(true);
    };
  },

  /**
   * To be called before a link or a notice from outside the app opens a page. Returns false if the user wants to stay.
   */
  async closeAll(): Promise<boolean> {
    const answers = await Promise.all([...open].map((close) => close()));
    return answers.every(Boolean);
  },
};
