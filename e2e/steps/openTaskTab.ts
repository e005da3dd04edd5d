import type { Page } from 'playwright-core';
import { tap } from './olderPages.ts';

/** Opens a tab of the task's dialog. A phone has the tabs in a menu. */
export async function openTaskTab(page: Page, name: string): Promise<void> {
  const menu = page.locator('[data-ui-test=tabsMenuButton]');
  const tab = page.getByRole('tab', { name, exact: true });
  await menu.or(tab).first().waitFor();
  if (await menu.isVisible()) {
    // Its entries move while the menu opens.
    await tap(menu);
    await page.getByRole('menuitem', { name, exact: true }).click();
  } else await tab.click();
}
