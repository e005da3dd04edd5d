import type { OpenedPage } from '~/kernel/bridge/PhoneBridge';
import { make } from './make';

const WATCH_MS = 50;
const FULL_SIZE = 'position: fixed; inset: 0; width: 100%; height: 100%; max-width: none; max-height: none; padding: 0';

/** Opens an address in the phone's in-app browser: a frame over the page. */
export function openPage(address: string): OpenedPage {
  const listeners: Parameters<OpenedPage['on']>[] = [];
  const frame = make('iframe', { src: address, style: 'width: 100%; height: 90%; border: 0' });
  // No scripts: sign-on leads back to the app's own page, where the app must not start a second time.
  frame.sandbox.value = 'allow-same-origin allow-forms';
  const dialog = make('dialog', { style: FULL_SIZE }, frame, make('button', { onclick: close }, 'Close'));
  let url = '';
  const watch = setInterval(() => enter(readAddress()), WATCH_MS);

  function tell(name: 'loadstart' | 'loadstop' | 'exit'): void {
    for (const [event, listener] of listeners) if (event === name) listener({ url });
  }

  function enter(next: string): void {
    if (next === url) return;
    url = next;
    tell('loadstart');
  }

  /** Returns the last known address when the frame is cross-origin and its location cannot be read. */
  function readAddress(): string {
    try {
      const { href } = frame.contentWindow!.location;
      return href === 'about:blank' ? url || frame.src : href;
    } catch {
      return url || frame.src;
    }
  }

  function close(): void {
    if (!dialog.isConnected) return;
    clearInterval(watch);
    dialog.remove();
    tell('exit');
  }

  function insertStyles(css: string): void {
    // Null for a page of another origin, whose styles cannot be changed here.
    frame.contentDocument?.head.append(make('style', { textContent: css }));
  }

  frame.onload = () => {
    enter(readAddress());
    tell('loadstop');
  };
  dialog.oncancel = close;
  document.body.append(dialog);
  dialog.showModal();
  return { on: (event, listener) => void listeners.push([event, listener]), insertStyles, close };
}
