import $ from 'jquery';

export type Elements = JQuery<HTMLElement>;

/** How a template is broken into lines draws nothing; thousands of rows are made faster without it. */
const LINE_BREAKS = />\s*\n\s*</g;

/** Elements of the older pages. A text is a selector, never markup: that is what `parse` is for. */
export const dom = Object.assign(
  (target: string | Element | Document | Window | Elements | readonly HTMLElement[]): Elements =>
    (typeof target === 'string' ? $(document).find(target) : $(target as HTMLElement)) as Elements,
  {
    /** Makes elements from the app's own markup. Never pass it text from outside: event attributes would run. */
    parse: (markup: string): Elements =>
      $($.parseHTML(markup.trim().replace(LINE_BREAKS, '><'), document) as HTMLElement[]),
  },
);
