import type { Engine } from '../engine/Engine';

/** The keyboard of a phone needs this long to go, and the view to get its size back. */
const KEYBOARD_MS = 600;

/** What a host hears when a tool needs a text. It raises `catchEv` at once, and calls `apply` when it has the answer. */
export interface PromptRequest<Data = object> {
  data: Data;
  catchEv: string;
  apply(isAccepted: boolean, values?: object): void;
}

/** Asks the host to fill a record; when no host takes over, the browser asks for its `text`. */
export function FenpointPromptEventSender(
  { offset, bus, userBus, mouse }: Engine,
  catchEv: string,
  event: string,
  data: object,
  done: () => void,
): void {
  // The keyboard makes the view smaller, which would erase the drawing.
  const wasResizing = offset.resize;
  offset.disableResize();
  const request: PromptRequest = {
    data,
    catchEv,
    apply(isAccepted, values) {
      if (isAccepted) Object.assign(data, values);
      if (wasResizing) offset.enableResize();
      done();
    },
  };

  setTimeout(() => {
    let isCaught = false;
    userBus.one(catchEv, () => void (isCaught = true));
    bus.trig(event, request);
    if (isCaught) return;
    userBus.trig(catchEv);
    const text = window.prompt('Enter title: ', '');
    setTimeout(() => request.apply(true, { text }), mouse.isTouch ? KEYBOARD_MS : 0);
  });
}
