import { isTextField } from './isTextField';

/** A field can keep the focus long after its user has finished. */
const FORGOTTEN_MS = 60_000;
const CHECK_MS = 200;

let typedAt = -Infinity;

/** Knows whether the user is typing, for work that would take the focus out of his field. */
export const Typing = {
  install(): void {
    const note = () => void (typedAt = performance.now());
    addEventListener('focusin', note, true);
    addEventListener('input', note, true);
    // The Enter key raises it too: nothing in the field is half typed then.
    addEventListener('change', () => void (typedAt = -Infinity), true);
  },

  /** A user who has paused for longer counts as finished. */
  isUnderWay: (pauseMs = FORGOTTEN_MS): boolean =>
    isTextField(document.activeElement) && performance.now() - typedAt < pauseMs,

  /** Looks again and again, because not every browser raises `focusout` for a field that is removed or hidden. */
  async awaitEnd(pauseMs?: number): Promise<void> {
    while (Typing.isUnderWay(pauseMs)) await new Promise((resolve) => setTimeout(resolve, CHECK_MS));
  },
};
