import { isFocusable, tabbable } from 'tabbable';
import { Helper } from '~/kernel/Helper';
import { isTextField } from '~/kernel/dom/isTextField';
import { Navigation } from './Navigation';

/** The focused element and those around it, up to its page or dialog. Each with its place among its siblings. */
type Trail = readonly { element: HTMLElement; index: number }[];

const CHECK_MS = 200;
/** After any other key in a text field, its user is still typing. */
const LEAVING_KEYS = ['Enter', 'Escape', 'Tab'];

/** Where the focus was last in each page and dialog, the newest last. */
const trails = new Map<Element, Trail>();
/** The last key, unless a tap has followed. Not empty at first: this code loads while the user types his password. */
let key = 'Enter';
let check: ReturnType<typeof setTimeout> | undefined;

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
    const stops = around?.isConnected ? tabbable(around) : [];
    const from = around?.children[index];
    const isNext = (stop: Element) =>
      from && (stop === from || from.compareDocumentPosition(stop) & Node.DOCUMENT_POSITION_FOLLOWING);
    if (stops.length) return stops.find(isNext) ?? stops.at(-1);
  }
  return undefined;
}

function findPlace(): Element | undefined {
  for (const top of trails.keys()) if (!top.isConnected) trails.delete(top);
  for (const trail of [...trails.values()].reverse()) {
    const { element } = trail[0]!;
    const place = isThere(element) ? element : (findMoved(trail) ?? findNext(trail));
    if (place) return place;
  }
  return undefined;
}

const findHeading = () => Navigation.getCurrentPage()?.content?.find('h1').attr('tabindex', -1)[0];

function restore(trail: Trail): void {
  const focused = document.activeElement;
  // An open dialog takes the focus from the body by itself, but then the user would start at its top.
  const isTop = trail.slice(1).some(({ element }) => element === focused && element.tabIndex < 0);
  if (!key || (focused !== document.body && !isTop)) return;
  // The field was left on purpose, but may still go with its dialog.
  if (isThere(trail[0]!.element)) return void (check = setTimeout(() => restore(trail), CHECK_MS));
  // Whoever is typing would go on in another field, or press a button with the next space.
  if (isTextField(trail[0]!.element) && !LEAVING_KEYS.includes(key)) return;
  const place = findPlace() as HTMLElement | undefined;
  // A page that comes back is scrolled to where it was.
  if (!place) findHeading()?.focus({ preventScroll: true });
  // A phone would open its keyboard.
  else if (!Helper.isMobile || !isTextField(place)) place.focus();
}

/**
 * Keeps the place of somebody who works with the keyboard. When the focused element is removed, hidden or disabled, the browser gives
 * the focus to the body, and the next Tab or Escape leads nowhere.
 */
export const LostFocus = {
  install(): void {
    addEventListener('keydown', (event) => void ({ key } = event), true);
    addEventListener('pointerdown', () => void (key = ''), true);
    addEventListener('focusout', ({ target, relatedTarget }) => {
      const trail = readTrail(target as HTMLElement);
      const top = trail.at(-1)?.element;
      if (!top) return;
      trails.delete(top);
      trails.set(top, trail);
      clearTimeout(check);
      if (!relatedTarget) check = setTimeout(() => restore(trail));
    });
  },
};
