import { isFocusable, tabbable } from 'tabbable';
import { Helper } from '~/kernel/Helper';
import { isTextField } from '~/kernel/dom/isTextField';
import { Navigation } from './Navigation';

/** The focused element and those around it, up to its page or dialog. Each with its place among its siblings. */
type Trail = readonly { element: HTMLElement; index: number }[];

const CHECK_MS = 200;
/** After any other key in a text field, its user is still typing. */
const LEAVING_KEYS = ['Enter', 'Escape', 'Tab'];
const PRESSING_KEYS = ['Enter', ' '];
/** Nobody notices sooner that the focus has moved. Until then, a press is meant for what had the focus before. */
const NOTICE_MS = 400;

/** Where the focus was last in each page and dialog. Hidden pages come back, but closed dialogs must not stay in memory. */
const trails = new WeakMap<Element, Trail>();
/** These pages and dialogs, the newest last. */
let tops: readonly WeakRef<Element>[] = [];
/** The last key, unless a tap or a turn of the mouse wheel has followed. Not empty at first: this code loads while the user types his password. */
let key = 'Enter';
let check: ReturnType<typeof setTimeout> | undefined;
/** What had the focus when the last key went down. */
let pressed: EventTarget | null = null;
/** What has just got the focus from here. */
let place: HTMLElement | undefined;
let placedAt = 0;

const isThere = (element: HTMLElement) => element.isConnected && isFocusable(element);

function readTrail(target: HTMLElement): Trail {
  const container = Navigation.getContainer()[0];
  const trail: Trail[number][] = [];
  let element = target;
  while (element.parentElement && element !== container && element !== document.body) {
    const siblings = element.parentElement.children;
    trail.push({ element, index: Array.prototype.indexOf.call(siblings, element) });
    element = element.parentElement;
  }
  return trail;
}

/** A row that has moved to another group is drawn anew there, with the same id. */
function findMoved(trail: Trail): Element | undefined {
  const findAgain = ({ id, isConnected }: Element) => (id && !isConnected && document.getElementById(id)) || undefined;
  const moved = trail.map(({ element }) => findAgain(element)).find(Boolean);
  return moved && tabbable(moved, { includeContainer: true })[0];
}

/** Finds what follows within the closest element that is left, or else what comes last there. */
function findNext(trail: Trail): Element | undefined {
  for (const [level, { index }] of trail.entries()) {
    const around = trail[level + 1]?.element;
    if (!around?.isConnected) continue;
    // One by one: to look through a list of thousands of rows takes long.
    for (let at = index; at < around.children.length; at++) {
      const stops = tabbable(around.children[at]!, { includeContainer: true });
      if (stops.length) return stops[0];
    }
    for (let at = Math.min(index, around.children.length) - 1; at >= 0; at--) {
      const stops = tabbable(around.children[at]!, { includeContainer: true });
      if (stops.length) return stops.at(-1);
    }
  }
  return undefined;
}

/** Returns a disabled button if the focus has to wait for it. */
function findPlace(): HTMLElement | undefined {
  tops = tops.filter((top) => top.deref()?.isConnected);
  for (const top of tops.toReversed()) {
    const trail = trails.get(top.deref()!)!;
    const { element } = trail[0]!;
    if (isThere(element)) return element;
    const next = findMoved(trail) ?? findNext(trail);
    // Most buttons are disabled only while they save. An impatient second press must not hit "Delete" beside them.
    if (element.matches(':disabled') && element.checkVisibility() && !isTextField(next ?? null)) return element;
    if (next) return next as HTMLElement;
  }
  return undefined;
}

const findHeading = () => Navigation.getCurrentPage()?.content?.find('h1').attr('tabindex', -1)[0];

function restore(trail: Trail, wasDisabled = false): void {
  const focused = document.activeElement;
  // An open dialog takes the focus from the body by itself, but then the user would start at its top.
  const isTop = trail.slice(1).some(({ element }) => element === focused && element.tabIndex < 0);
  if (!key || (focused !== document.body && !isTop)) return;
  const checkAgain = (isDisabled = false) => void (check = setTimeout(() => restore(trail, isDisabled), CHECK_MS));
  // The field was left on purpose, but may still go with its dialog.
  if (isThere(trail[0]!.element) && !wasDisabled) return checkAgain();
  // Whoever is typing would go on in another field, or press a button with the next space.
  if (isTextField(trail[0]!.element) && !LEAVING_KEYS.includes(key)) return;
  place = findPlace();
  if (place?.matches(':disabled')) return checkAgain(true);
  placedAt = performance.now();
  // A page that comes back is scrolled to where it was.
  if (!place) findHeading()?.focus({ preventScroll: true });
  // A phone would open its keyboard.
  else if (!Helper.isMobile || !isTextField(place)) place.focus();
}

/** A held or an impatient key must not press what has got the focus meanwhile: in a list, it would delete row after row. */
function onKeyDown(event: KeyboardEvent): void {
  const { target, repeat } = event;
  ({ key } = event);
  const isTooSoon = target === place && performance.now() - placedAt < NOTICE_MS;
  if (!repeat) pressed = isTooSoon ? null : target;
  if (!PRESSING_KEYS.includes(key)) place = undefined;
  else if (target !== pressed) {
    event.preventDefault();
    event.stopImmediatePropagation();
  }
}

/**
 * Keeps the place of somebody who works with the keyboard. When the focused element is removed, hidden or disabled, the browser gives
 * the focus to the body, and the next Tab or Escape leads nowhere.
 */
export const LostFocus = {
  install(): void {
    addEventListener('keydown', onKeyDown, true);
    // Space presses a button when it is released.
    addEventListener('keyup', (event) => event.target !== pressed && event.key === ' ' && event.preventDefault(), true);
    // Whoever scrolls with the wheel would be taken back to the row that he has left.
    for (const type of ['pointerdown', 'wheel'])
      addEventListener(type, () => void (key = ''), { capture: true, passive: true });
    addEventListener('focusout', ({ target, relatedTarget }) => {
      const trail = readTrail(target as HTMLElement);
      const top = trail.at(-1)?.element;
      if (!top) return;
      trails.set(top, trail);
      tops = [...tops.filter((other) => (other.deref() ?? top) !== top), new WeakRef(top)];
      clearTimeout(check);
      if (!relatedTarget) check = setTimeout(() => restore(trail));
    });
  },
};
