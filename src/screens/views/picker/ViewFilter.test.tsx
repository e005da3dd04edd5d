import { useState } from 'react';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { speakInTests } from '~/i18n/speakInTests.testing';
import type { ViewFilterDefinition } from '~/entities/view/ViewFilterDefinition';
import { renderRoot } from '~/components/root/renderRoot';
import type { CheckedFilter } from './CheckedFilter';
import { FilterValue } from './FilterValue';
import { ViewFilter } from './ViewFilter';

const place = document.body.appendChild(document.createElement('div'));
const fields = page.getByRole('textbox');
const onDataValidation = vi.fn();
let end = () => {};
let filter: CheckedFilter;

function draw(type: ViewFilterDefinition['type']): void {
  function Owner() {
    const [shown, setShown] = useState<CheckedFilter>({
      index: 0,
      checked: false,
      value: { type, params: { at: null } },
    });
    filter = shown;
    const contentRef = { current: place };
    return <ViewFilter currentFilter={shown} {...{ contentRef, onDataValidation }} onChange={setShown} />;
  }
  end = renderRoot(place, <Owner />);
}

beforeAll(() => speakInTests('en'));
afterEach(() => end());

test('a text filter takes part in the query while it has a text', async () => {
  draw('text');
  await expect.element(fields).toHaveFocus();
  for (const [keys, text] of [
    ['cable', 'cable'],
    ['{Control>}a{/Control}{Backspace}', ''],
  ] as const) {
    await userEvent.keyboard(keys);
    await expect.poll(() => FilterValue.of(filter.value)).toBe(text);
    expect(filter.checked).toBe(Boolean(text));
  }
});

test('a period filter needs two possible days in their order', async () => {
  draw('date');
  const first = new Date(2026, 2, 9).getTime();
  const last = new Date(2026, 2, 12).getTime() - 1;
  for (const [index, keys, isValid, checked] of [
    [0, '09032026', false, false],
    [1, '11032026', true, true],
    [1, '32032026', false, true],
    [1, '08032026', false, false],
    [1, '11032026', true, true],
  ] as const) {
    await fields.nth(index).tripleClick();
    await userEvent.keyboard(keys);
    await expect.poll(() => [onDataValidation.mock.lastCall, filter.checked]).toEqual([[isValid], checked]);
  }
  expect(FilterValue.of(filter.value)).toEqual({ start: first, end: last });
});
