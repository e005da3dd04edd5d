import type { Locator, Page } from 'playwright-core';

/** The plain pages of the gallery list places and tasks alike: a row under its name, with a field and buttons. */
export const row = (page: Page, name: string): Locator => page.getByRole('listitem', { name, exact: true });
export const names = (page: Page): Promise<(string | null)[]> =>
  page.getByRole('listitem').evaluateAll((items) => items.map((item) => item.getAttribute('aria-label')));
export const press = (page: Page, place: string, button: string): Promise<void> =>
  row(page, place).getByRole('button', { name: button }).click();

export async function enter(page: Page, ...places: string[]): Promise<void> {
  for (const place of places) await press(page, place, 'Open');
}

export async function rename(page: Page, from: string, to: string): Promise<void> {
  await row(page, from).getByRole('textbox').fill(to);
  await row(page, from).getByRole('button', { name: 'Save' }).click();
}
