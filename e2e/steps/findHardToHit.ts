import type { Page } from 'playwright-core';
import { awaitRest } from './findSerious.ts';

/**
 * Runs in the page. Measures with `elementFromPoint`, so that invisible padding and overlapping neighbours both count.
 */
function measure(within: string): string[] {
  const FINGER_PX = 44;
  const CONTROLS =
    'button, a[href], input, select, textarea, [role=button], [role=checkbox], [role=menuitem], [role=tab]';
  const IDLE = ':disabled, .disabled, .disabled *, [aria-disabled=true], [aria-hidden=true] *, [inert] *';

  function reachOf(target: Element, [stepX, stepY]: readonly [number, number]): number {
    const { left, top, width, height } = target.getBoundingClientRect();
    const isHit = (away: number) =>
      target.contains(document.elementFromPoint(left + width / 2 + away * stepX, top + height / 2 + away * stepY));
    let [before, after] = [0, 0];
    while (before < FINGER_PX && isHit(-before - 0.5)) before++;
    while (after < FINGER_PX && isHit(after + 0.5)) after++;
    return before + after;
  }

  const found = [...document.querySelector(within)!.querySelectorAll(CONTROLS)].flatMap((control) => {
    // What is transparent until the mouse comes is not meant for a finger. An input lies transparent over its picture.
    const opacityProperty = !control.matches('input');
    const isVisible = control.checkVisibility({ visibilityProperty: true, opacityProperty });
    if (control.matches(IDLE) || !isVisible) return [];
    // An input is measured by its label or frame, which also takes the tap.
    const target = control.matches('input, textarea')
      ? (control.closest('label') ?? control.closest('.MuiInputBase-root') ?? control)
      : control;
    target.scrollIntoView({ block: 'center', inline: 'center', behavior: 'instant' });
    const [width, height] = [reachOf(target, [1, 0]), reachOf(target, [0, 1])];
    return Math.min(width, height) < FINGER_PX ? [`${width} x ${height}: ${control.outerHTML.slice(0, 200)}`] : [];
  });
  const { scrollWidth, clientWidth } = document.documentElement;
  return scrollWidth > clientWidth ? [...found, `the page is ${scrollWidth} px wide`] : found;
}

/** Lists the controls inside `within` that are smaller than a finger, and reports a page wider than the window. */
export async function findHardToHit(page: Page, within: string): Promise<string[]> {
  await awaitRest(page);
  return page.evaluate(measure, within);
}
