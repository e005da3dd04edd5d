/*
 * Turns the function names of `kv-watch` expressions into watchers that draw a field's value on an
 * element. A factory receives the expression's data string and prepares what rows can share, such
 * as a class map. The bindings then call `draw` at the start and after each change of the field,
 * and `listen`, where there is one, carries input back to the field. Watchers keep no state of
 * their own for an element: the value drawn before is passed in, and the classes to remove are
 * worked out from it.
 */
import { TimeProcessor } from '~/kernel/dates/TimeProcessor';
import { keepSimpleTags } from '~/kernel/text/keepSimpleTags';
import { setMarkup } from '~/kernel/text/setMarkup';
import { toOneLine } from '~/kernel/text/toOneLine';
import { translate } from '~/i18n/translate';

/** Draws a field. One is made for each expression of a template and shared by all rows. */
export interface Watcher {
  /** `drawn` is the value that this expression last drew on the element. */
  draw(element: HTMLElement, value: unknown, drawn: unknown): void;
  /** Passes the user's input to `write`. Returns the function that unsubscribes. */
  listen?(element: HTMLElement, write: (value: unknown) => void): () => void;
}

type TextInput = HTMLInputElement | HTMLTextAreaElement | HTMLSelectElement;

const INPUTS = 'input, textarea, select';

/**
 * Only null and undefined become empty; 0 and false are shown as "0" and "false".
 */
const textOf = (value: unknown): string => (value === null || value === undefined ? '' : String(value as string));
const wordOf = (value: unknown): string => translate.getTranslate(textOf(value));

/**
 * Empty text gives no class, not a bare prefix. With the prefix "is-", "new  late" becomes "is-new
 * is-late", joined by single spaces because `swapClasses` splits there and `classList.remove`
 * throws on an empty name.
 */
function classesOf(text: string, prefix = ''): string {
  if (!/\s/.test(text)) return text && prefix + text;
  return (text.match(/\S+/g) ?? []).map((name) => prefix + name).join(' ');
}

/** Assigning the same text again would move the caret. */
function writeInput(element: TextInput, text: string): void {
  // A one-line text input drops line breaks from its value, so comparing it with the raw text
  // would find a difference at every draw.
  const shown = element instanceof HTMLInputElement ? toOneLine(text) : text;
  if (element.value !== shown) element.value = shown;
}

function setAttribute(element: HTMLElement, name: string, value: unknown): void {
  // Only null and undefined remove the attribute; false is written as "false" and empty text as an
  // empty attribute.
  if (value === null || value === undefined) element.removeAttribute(name);
  else element.setAttribute(name, String(value as string));
}

function drawInput(element: HTMLElement, value: unknown): void {
  if (!element.matches(INPUTS)) element.textContent = textOf(value);
  else if (element instanceof HTMLInputElement && element.type === 'checkbox') element.checked = value === true;
  else if (element instanceof HTMLInputElement && element.type === 'radio') {
    // A radio button's `value` names its choice and is not overwritten: a field holding 2 checks
    // the button whose value is "2".
    element.checked = element.value === textOf(value);
  } else writeInput(element as TextInput, textOf(value));
}

function listenToInput(element: HTMLElement, write: (value: unknown) => void): () => void {
  if (!element.matches(INPUTS)) return () => {};
  const report = () => {
    const input = element as HTMLInputElement;
    // A checkbox writes a boolean, the others write text, so typing 5 stores "5". A radio button
    // that is not checked writes nothing, which keeps it from replacing the chosen value.
    if (input.type === 'checkbox') write(input.checked);
    else if (input.type !== 'radio' || input.checked) write(input.value);
  };
  element.addEventListener('input', report);
  return () => element.removeEventListener('input', report);
}

/**
 * Removing comes first: going from "a b" to "b c", the opposite order would lose "b".
 */
function swapClasses(element: HTMLElement, former: string, next: string): void {
  if (former) element.classList.remove(...former.split(' '));
  if (next) element.className = element.className ? `${element.className} ${next}` : next;
}

function drawPicture(element: HTMLElement, value: unknown): void {
  const address = textOf(value);
  // Empty text clears the picture, and a value that already starts with "url(" is used as it is.
  const isReady = !address || address.startsWith('url(');
  // Quotes, backslashes and white space would break the quoted CSS string, so "my plan.png"
  // becomes url("my%20plan.png").
  element.style.backgroundImage = isReady ? address : `url("${address.replace(/["\\\s]/g, encodeURIComponent)}")`;
}

/**
 * The milliseconds overflow into minutes and hours of a fixed local day: 5400000 gives 01:30.
 * Building the date from local parts keeps the zone's offset out of the result. Zero is midnight,
 * while a missing value gives empty text.
 */
function wallClock(msSinceMidnight: unknown, mask: string): string {
  if (textOf(msSinceMidnight) === '') return '';
  return TimeProcessor.format(new Date(2001, 0, 1, 0, 0, 0, Number(msSinceMidnight)), mask);
}

/** The functions available in `kv-watch` expressions, by name. `repeat` is handled by `bindElements`. */
export const WatcherRegistry: Readonly<Record<string, (data: string) => Watcher>> = {
  // The data is JSON from value to class names. Keys are text, so with {"true": "on"} the boolean
  // true finds "on", and a value without an entry gets no class.
  css(data) {
    const classes = new Map(
      Object.entries(JSON.parse(data) as Record<string, string>).map(([value, names]) => [value, classesOf(names)]),
    );
    const of = (value: unknown) => classes.get(String(value)) ?? '';
    return { draw: (element, value, drawn) => swapClasses(element, of(drawn), of(value)) };
  },
  'css-class-name'(prefix) {
    const of = (value: unknown) => classesOf(textOf(value), prefix);
    return { draw: (element, value, drawn) => swapClasses(element, of(drawn), of(value)) };
  },
  // The compiler cannot check a template's fields, so a value that somebody forgot to escape must do no harm.
  html: () => ({ draw: (element, value) => setMarkup(element, keepSimpleTags(textOf(value))) }),
  // `textContent` shows any markup in the value as plain characters.
  escape: () => ({ draw: (element, value) => void (element.textContent = textOf(value)) }),
  translate: () => ({ draw: (element, value) => void (element.textContent = wordOf(value)) }),
  placeholder: () => ({ draw: (element, value) => element.setAttribute('placeholder', wordOf(value)) }),
  attr: (name) => ({ draw: (element, value) => setAttribute(element, name, value) }),
  'data-attr': (name) => WatcherRegistry.attr!(`data-${name}`),
  // For states that are otherwise shown only by a class: screen readers need "true" or "false".
  aria: (name) => ({ draw: (element, value) => setAttribute(element, `aria-${name}`, Boolean(value)) }),
  'aria-not': (name) => ({ draw: (element, value) => setAttribute(element, `aria-${name}`, !value) }),
  'a-href': () => ({ draw: (element, value) => setAttribute(element, 'href', value) }),
  'bg-img': () => ({ draw: drawPicture }),
  'border-color': () => ({ draw: (element, value) => void (element.style.borderColor = textOf(value)) }),
  // Draws and also listens, so the field follows the input; `input-value` draws the same way but
  // never writes back.
  change: () => ({ draw: drawInput, listen: listenToInput }),
  'input-value': () => ({ draw: drawInput }),
  'input-readonly': () => ({
    draw: (element, value) => void ((element as HTMLInputElement).readOnly = value === true),
  }),
  'time-processor': (mask) => ({
    draw: (element, value) =>
      void (element.textContent = TimeProcessor.format(value as number | string | null | undefined, mask)),
  }),
  'time-offset': (mask) => ({ draw: (element, value) => void (element.textContent = wallClock(value, mask)) }),
};
