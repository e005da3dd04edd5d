/*
 * Compares filtering 100,000 tasks through built specifications with handwritten filters that
 * state the same conditions. One bench looks for a text in two fields of opened tasks, the other
 * joins four conditions on different fields. Both sides go through the same array and repeat the
 * pass equally often.
 */
import { SpecificationBuilder } from '~/data/core/specification/SpecificationBuilder';
import { SpecificationUtils } from '~/data/core/specification/SpecificationUtils';
import type { Bench } from '../Bench.ts';

/** One run is over before the browser has compiled either form. */
const TIMES = 5;
const STATES = ['opened', 'completed', 'verified'];
const tasks = Array.from({ length: 100_000 }, (_, index) => ({
  id: `t${index}`,
  ancestry: `/p${index % 7}:PROJECT/s${index % 50}:SHEET`,
  state: STATES[index % 3]!,
  dueDate: index % 5 ? index : null,
  code: `${index}`,
  title: `Seal the joint of wall ${index % 1000}`,
}));

const search = new SpecificationBuilder()
  .field('state')
  .equals('opened')
  .addSpecification(SpecificationUtils.createObjectSearchSpecification(['title', 'code'], 'wall 12'))
  .asSpecification();
/**
 * Has no g flag, so test keeps no position from one task to the next.
 */
const text = /wall 12/i;

/**
 * Task 129 meets all four: 129 % 7 is 3, 129 % 3 is 0 and so opened, its due date is 129, and its
 * title ends in wall 129.
 */
const filters = new SpecificationBuilder()
  .field('ancestry')
  .startWith('/p3:PROJECT')
  .field('state')
  .hasAnyOf(['opened', 'completed'])
  .field('dueDate')
  .lte(80_000)
  .field('title')
  .contains('Wall 12')
  .asSpecification();

function repeat(filter: () => unknown): void {
  for (let time = 0; time < TIMES; time++) filter();
}

export const searching: Bench = {
  name: `search ${tasks.length} tasks for a text, ${TIMES} times`,
  maxRatio: 2,
  run: () => repeat(() => SpecificationUtils.getSatisfiedItems(search, tasks)),
  baseline: {
    name: 'a plain filter',
    run: () =>
      repeat(() =>
        tasks.filter(({ state, title, code }) => state === 'opened' && (text.test(title) || text.test(code))),
      ),
  },
};

export const filtering: Bench = {
  name: `filter ${tasks.length} tasks by 4 conditions, ${TIMES} times`,
  maxRatio: 2,
  run: () => repeat(() => SpecificationUtils.getSatisfiedItems(filters, tasks)),
  baseline: {
    name: 'a plain filter',
    // The check for null is needed, as null <= 80,000 is true in JavaScript.
    run: () =>
      repeat(() =>
        tasks.filter(
          ({ ancestry, state, dueDate, title }) =>
            ancestry.startsWith('/p3:PROJECT') &&
            ['opened', 'completed'].includes(state) &&
            dueDate !== null &&
            dueDate <= 80_000 &&
            title.toLowerCase().includes('wall 12'),
        ),
      ),
  },
};
