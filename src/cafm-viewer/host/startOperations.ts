/*
 * Starts the viewer in an element of the page and lends the host's operations to elements and
 * other objects. A start replaces the options, ends what the one before had under way, links the
 * element's handlers and then starts the engine. A short timer later tells the page that the
 * viewer is ready and loads the drawing named in the options.
 */
import { findElement } from '~/drawing-core/engine/findElement';
import type { CafmEngine } from '../engine/CafmEngine';
import type { CafmHost, HostOptions, ViewerElement } from './CafmHost';
import { passEventsOn } from './passEventsOn';
import { startOptions } from './startOptions';

/** The page that embeds the viewer gets time to set its handlers. */
const READY_MS = 10;

/** Pages may pass null: what they looked for is not there. */
const isOptions = (target: unknown): target is HostOptions =>
  typeof target === 'object' && target !== null && !(target instanceof HTMLElement);

export function startOperations(cafm: CafmHost, engine: CafmEngine): Pick<CafmHost, 'initViewer' | 'wrapMethods'> {
  const { api, loader, utils } = engine;
  let readyTimer = 0;
  /** A page may start the viewer any number of times. Only the last element is called. */
  let leaveElement = () => {};

  // Only functions are copied, and the two that start or wrap are left out.
  function copyOperations(target: object): void {
    const { initViewer: _start, wrapMethods: _wrap, ...others } = cafm;
    for (const [name, value] of Object.entries(others))
      if (typeof value === 'function') Reflect.set(target, name, value);
  }

  // Reads the options when the timer fires, so the latest start decides which drawing is loaded.
  function announceReady(): void {
    const announce: unknown = Reflect.get(window, 'flashInterfaceIsAccessible');
    if (typeof announce === 'function') announce();
    const { documentUrl } = cafm.options;
    if (documentUrl) cafm.LoadDrawing(documentUrl);
  }

  return {
    initViewer(target, options) {
      // Separate options win over a target that is itself options. With neither, an empty record
      // drops those of the former start.
      cafm.options = options ?? (isOptions(target) ? target : {});
      utils.enable = false;
      api.historyEnable(false);
      loader.stopLoad();
      // Without this, two quick starts would announce and load twice.
      clearTimeout(readyTimer);
      readyTimer = window.setTimeout(announceReady, READY_MS);

      const el = isOptions(target) ? document.getElementById(target.id ?? '') : findElement(target);
      if (!el) return undefined;
      const { width, height } = cafm.options;
      el.classList.add('cafm-drop-fenpoint-styles');
      if (width) el.style.width = width;
      if (height) el.style.height = height;
      copyOperations(el);
      // The former element must be let go before the new one is linked. Each link is undone only
      // while it is the outermost, so in the other order the wrappers would pile up.
      leaveElement();
      leaveElement = passEventsOn(cafm.events, el);
      api.start({ ...startOptions, el });
      return el as ViewerElement;
    },

    wrapMethods(target) {
      copyOperations(target);
      // The function that ends the link is not kept, so a wrapped object goes on hearing events
      // across later starts.
      passEventsOn(cafm.events, target);
    },
  };
}
