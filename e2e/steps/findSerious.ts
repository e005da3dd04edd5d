import axe from 'axe-core';
import type { Page } from 'playwright-core';

/** An element that is still fading in would fail the contrast check, and one that slides in is not where it will be. */
const isAtRest = () =>
  !document.querySelector('[role=dialog] [aria-busy=true]') &&
  document
    .getAnimations()
    .every(({ playState, effect }) => playState !== 'running' || effect?.getTiming().iterations === Infinity);

export const awaitRest = (page: Page) => page.waitForFunction(isAtRest);

/** Lists the serious and critical accessibility violations that axe finds inside `within`. */
export async function findSerious(page: Page, within: string): Promise<string[]> {
  if (!(await page.evaluate(() => 'axe' in globalThis))) await page.evaluate(axe.source);
  await awaitRest(page);
  const { violations } = await page.evaluate(
    (selector) => (globalThis as unknown as { axe: typeof axe }).axe.run(selector, { resultTypes: ['violations'] }),
    within,
  );
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .flatMap(({ id, nodes }) => nodes.map(({ html, failureSummary }) => `${id}: ${html} ${failureSummary}`));
}
