import $ from 'jquery';

export type Elements = JQuery<HTMLElement>;

/** Line breaks between tags are removed: thousands of rows are cloned faster without those text nodes. */
const LINE_BREAKS = />\s*\n\s*</g;

/** jQuery for the older pages. A string is always a selector, never markup: use `dom.parse` for markup. */
export const dom = Object.assign(
  (target: string | Element | Document | Window | Elements | readonly HTMLElement[]): Elements =>
    (typeof target === 'string' ? $(document).find(target) : $(target as HTMLElement)) as Elements,
  {
    /** Makes elements from the app's own markup. Never pass it text from outside: event attributes would run. */
    parse: (markup: string): Elements =>
      $($.parseHTML(markup.trim().replace(LINE_BREAKS, '><'), document) as HTMLElement[]),
  },
);
