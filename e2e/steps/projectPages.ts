import type { Locator, Page } from 'playwright-core';
import { expect } from 'vitest';
import { idOf } from '../../local/server/sample/idOf.ts';
import { rest } from './olderPages.ts';

/** The address of a page of a project of the sample, and of a folder directly in it. */
export const addressOf = (pageId: string, { id }: { id: string }, folder?: string): string =>
  `#/${pageId}/pj=${id}${folder ? `/fd=${idOf(`folder ${id} ${folder}`)}` : ''}`;

export const notice = (page: Page, text: string | RegExp): Locator =>
  page.locator('[role=alert], [role=status]').filter({ hasText: text }).last();

/** After a refusal, the question for a name returns with what was typed, selected. */
export async function awaitNameAgain(page: Page, name: string): Promise<Locator> {
  const field = page.locator('.new-name-edit-field');
  await expect
    .poll(() =>
      field.evaluate((input: HTMLInputElement) => input.value.slice(input.selectionStart!, input.selectionEnd!)),
    )
    .toBe(name);
  return field;
}

export async function sendNameAgain(page: Page, name: string): Promise<void> {
  const field = await awaitNameAgain(page, name);
  await field.press('Enter');
  await rest(page);
}

/** Accepts the browser's next dialog, and resolves with its message. */
export function answer(page: Page, typed?: string): Promise<string> {
  return new Promise((resolve) =>
    page.once('dialog', (dialog) => void dialog.accept(typed).then(() => resolve(dialog.message()))),
  );
}

/** The buttons that could be tapped if no notice lay over them. Call it when nothing moves any more. */
export const findUnderNotices = (page: Page): Promise<string[]> =>
  page.evaluate(() => {
    const NOTICES = '.notistack-SnackbarContainer';
    return [...document.querySelectorAll(`button:not(${NOTICES} *)`)]
      .filter((button) => {
        const { left, top, width, height } = button.getBoundingClientRect();
        const stack = document.elementsFromPoint(left + width / 2, top + height / 2);
        return stack[0]?.closest(NOTICES) && button.contains(stack.find((each) => !each.closest(NOTICES)) ?? null);
      })
      .map((button) => button.outerHTML);
  });
