import type { Release } from '~/kernel/base/Release';

const END_EVENTS = ['mouseup', 'dragend'] as const;

/** Tells when a press has become a click. Until then, nothing may move the button from under the finger. */
export function watchPress() {
  let isDown = false;
  const waiting: (() => void)[] = [];
  // The click comes right after the event that ends the press.
  const runLater = () => void setTimeout(() => waiting.splice(0).forEach((run) => run()));

  return {
    /** Taps raise the events of a mouse too, at their end. */
    start(): Release {
      const stop = new AbortController();
      const options = { capture: true, signal: stop.signal };
      const end = () => {
        isDown = false;
        runLater();
      };
      window.addEventListener('mousedown', () => (isDown = true), options);
      for (const type of END_EVENTS) window.addEventListener(type, end, options);
      return () => stop.abort();
    },

    /** Runs `callback` after the event that is being handled, and after the press that has caused it. */
    afterPress(callback: () => void): void {
      waiting.push(callback);
      if (!isDown) runLater();
    },
  };
}
