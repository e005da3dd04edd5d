import type { Page } from 'playwright-core';

/** Notes which of the texts stand in the document from now on until a reload, be it hidden or for a moment only. */
export async function watchFor(page: Page, texts: RegExp): Promise<() => Promise<string[]>> {
  const seen = await page.evaluateHandle((pattern) => {
    const found = new Set<string>();
    const look = () => {
      const values = Array.from(
        document.querySelectorAll('input, textarea'),
        (field) => (field as HTMLInputElement).value,
      );
      for (const [text] of [document.body.innerHTML, ...values].join().matchAll(new RegExp(pattern, 'g'))) {
        found.add(`${text} at ${/[\w-]+/.exec(location.hash)?.[0]}`);
      }
    };
    new MutationObserver(look).observe(document.body, { subtree: true, childList: true, characterData: true });
    look();
    return found;
  }, texts);
  return () => seen.evaluate((found) => [...found]);
}
