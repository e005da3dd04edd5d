import type { Locator, Page } from 'playwright-core';

/** A row of the gallery's list of tasks. */
export const row = (page: Page, name: string): Locator => page.getByRole('listitem', { name, exact: true });

export async function rename(page: Page, from: string, to: string): Promise<void> {
  await row(page, from).getByRole('textbox').fill(to);
  await row(page, from).getByRole('button', { name: 'Save' }).click();
}
