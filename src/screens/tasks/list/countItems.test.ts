/*
 * Checks `countItems` on a list that exists only as a length. The helper returns the result with
 * the number of questions and items, so one test can compare results and the other can limit the
 * cost.
 */
import { expect, test } from 'vitest';
import { countItems } from './countItems';

async function count(length: number, last?: number) {
  const asked = { questions: 0, items: 0 };
  const counted = await countItems(async ({ offset, limit }) => {
    const found = Math.min(limit, Math.max(0, length - offset));
    asked.questions++;
    asked.items += found;
    return found;
  }, last);
  return { counted, ...asked };
}

test('lists of any length are counted, whatever their length was before', async () => {
  const lengths = [0, 1, 2, 49, 50, 51, 99, 100, 101, 200, 201, 2999, 3000, 70_000];
  for (const length of lengths) {
    for (const last of [undefined, ...lengths]) {
      expect(await count(length, last), `${length} after ${last}`).toMatchObject({ counted: length });
    }
  }
});

// For 2999 after 3000, the two probes find nothing, and a full page from offset 2979 ends at 2999:
// three questions, 20 items.
test.each([
  ['a short list', 15, undefined, 1, 15],
  ['a long list', 3000, undefined, 25, 60],
  ['an unchanged list', 3000, 3000, 2, 1],
  ['a list with a new item', 3001, 3000, 3, 2],
  ['a list that has lost one', 2999, 3000, 3, 20],
])('%s takes few questions and items', async (_, length, last, questions, items) => {
  const asked = await count(length, last);
  expect(asked.questions).toBeLessThanOrEqual(questions);
  expect(asked.items).toBeLessThanOrEqual(items);
});
