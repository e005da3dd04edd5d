import { isCovered } from '~/kernel/dom/isCovered';
import { isTextField } from '~/kernel/dom/isTextField';
import type { KeyCode } from '~/kernel/dom/KeyCode';
import { type PageLock, pageLock } from './PageLock';

type Code = (typeof KeyCode)[keyof typeof KeyCode];

/** A physical key, whatever the keyboard's layout. "Ctrl" is also the Command key. */
export type HotKey = Code | `Ctrl+${Code}`;

/** An action that returns false leaves the key to the browser. */
export type HotKeys = Readonly<Partial<Record<HotKey, (event: KeyboardEvent) => unknown>>>;

/** Keys that are left to a focused text field: letters, and the shortcuts for selecting and copying. */
const FOR_FIELDS = /^(Key.|Ctrl\+Key[AC])$/;

/** A focused button would take it for a click, and so must not receive it. */
const BEFORE_BUTTONS = 'Ctrl+Enter';

function isOnTop(scope: Element, focused: EventTarget | null, lock: PageLock): boolean {
  if (!scope.getClientRects().length || isCovered(scope, focused)) return false;
  // A dialog holds the lock before it is drawn, and not every popup has a cover.
  return !lock.isHeld || !scope.closest('.kv-page:not(.kv-page-popup)');
}

/**
 * Gives keyboard shortcuts to the page, popup or dialog in which `scope` lies. They act only while that is shown and
 * nothing is open over it. Returns the function that removes them.
 */
export function hotKeys(scope: Element, keys: HotKeys, lock: PageLock = pageLock): () => void {
  const actions = new Map(Object.entries(keys));
  const onKeyDown = (event: KeyboardEvent) => {
    const key = event.ctrlKey || event.metaKey ? `Ctrl+${event.code}` : event.code;
    const action = actions.get(key);
    const isEarly = event.eventPhase === Event.CAPTURING_PHASE;
    if (!action || event.defaultPrevented || event.isComposing || isEarly !== (key === BEFORE_BUTTONS)) return;
    if (FOR_FIELDS.test(key) && isTextField(event.target)) return;
    if (!isOnTop(scope, event.target, lock) || action(event) === false) return;
    event.preventDefault();
    if (isEarly) event.stopPropagation();
  };
  const phases = [true, false];
  for (const isCapturing of phases) document.addEventListener('keydown', onKeyDown, isCapturing);
  return () => phases.forEach((isCapturing) => document.removeEventListener('keydown', onKeyDown, isCapturing));
}
