import type { BusEvent } from '~/vocabulary/eventTable';
import type { Engine } from '../engine/Engine';
import { EngineEvents } from '../engine/EngineEvents';
import { KEYBOARD_MS } from './answerPrompt';

const { stop } = EngineEvents.system;

/**
 * Sent to the host when a tool needs a text. The host raises `catchEv` synchronously, and calls `apply` with the
 * answer.
 */
export interface PromptRequest<Data = object> {
  data: Data;
  catchEv: BusEvent;
  apply(isAccepted: boolean, values?: object): void;
}

/** Asks the host to fill in `data`. If no host responds, asks for its `text` with the browser's prompt. */
export function FenpointPromptEventSender<Data extends object>(
  { offset, bus, userBus, mouse }: Engine,
  catchEv: BusEvent,
  event: BusEvent<[request: PromptRequest<Data>]>,
  data: NoInfer<Data>,
  done: () => void,
): void {
  // The keyboard makes the view smaller, which would erase the drawing.
  const wasResizing = offset.resize;
  offset.disableResize();
  // Stopping the engine closes the prompt: resizing is enabled again, and a late answer cannot reach the next sheet.
  let isOpen = true;
  bus.on(stop, close);

  function close(): void {
    isOpen = false;
    bus.off(stop, close);
    if (wasResizing) offset.enableResize();
  }

  const request: PromptRequest<Data> = {
    data,
    catchEv,
    apply(isAccepted, values) {
      if (!isOpen) return;
      if (isAccepted) Object.assign(data, values);
      close();
      done();
    },
  };

  setTimeout(() => {
    if (!isOpen) return;
    let isCaught = false;
    userBus.one(catchEv, () => void (isCaught = true));
    bus.trig(event, request);
    if (isCaught) return;
    userBus.trig(catchEv);
    // Stored before the delay, so that a tool that is deselected meanwhile keeps the text.
    Object.assign(data, { text: window.prompt('Enter title: ', '') });
    setTimeout(() => request.apply(true), mouse.isTouch ? KEYBOARD_MS : 0);
  });
}
