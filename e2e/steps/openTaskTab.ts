import type { Page } from 'playwright-core';

/** Opens a tab of the task's dialog. A phone has the tabs in a menu. */
export async function openTaskTab(page: Page, name: string): Promise<void> {
  const menu = page.locator('[data-ui-test=tabsMenuButton]');
  const tab = page.getByRole('tab', { name, exact: true });
  await menu.or(tab).first().waitFor();
  if (await menu.isVisible()) {
    await menu.click();
    await page.getByRole('menuitem', { name, exact: true }).click();
  } else await tab.click();
}
