import { onTestFinished } from 'vitest';
import { dom, type Elements } from './dom';
import { kvclick } from './kvclick';
import { Templater } from './Templater';

const FOLDER = '/src/templates/';
const blocks = import.meta.glob<string>('/src/templates/{panes,selection,context-menu}/**/*.html', {
  query: '?raw',
  import: 'default',
  eager: true,
});

for (const [path, text] of Object.entries(blocks)) Templater.set(path.slice(FOLDER.length, -'.html'.length), text);

/** Puts markup, which may include the shared blocks, on the page until the test ends. */
export function showMarkup(markup = ''): Elements {
  const expanded = markup.replace(/\{\{include\((.*?)\)\}\}/g, (_, name: string) => Templater.get(name)!);
  const place = dom.parse(`<div>${expanded}</div>`).appendTo(document.body);
  onTestFinished(() => {
    place.remove();
    // Otherwise the suppression after the last tap would affect the next test.
    kvclick.imPrevent(-1);
  });
  return place;
}

/** Triggers `kvclick` directly, without the pauses needed between real taps. */
export function tap(place: Elements, selector: string): void {
  const target = place.find(selector).first();
  if (!target.length) throw new Error(`nothing to tap at ${selector}`);
  target.trigger('kvclick');
}

export const textsOf = (place: Elements, selector: string): string[] =>
  place
    .find(selector)
    .toArray()
    .map(({ textContent }) => textContent.trim());

/** Waits until pending promise callbacks have run. */
export const settle = (): Promise<void> => new Promise((resolve) => setTimeout(resolve));
