import { SpecificationBuilder } from '~/data/core/SpecificationBuilder';
import { SpecificationUtils } from '~/data/core/SpecificationUtils';
import type { Bench } from './Bench.ts';

/** One run is over before the browser has compiled either form. */
const TIMES = 10;
const STATES = ['opened', 'completed', 'verified'];
const tasks = Array.from({ length: 100_000 }, (_, index) => ({
  id: `t${index}`,
  ancestry: `/p${index % 7}:PROJECT/s${index % 50}:SHEET`,
  state: STATES[index % 3]!,
  dueDate: index % 5 ? index : null,
  title: `Seal the joint of wall ${index % 1000}`,
}));

const specification = new SpecificationBuilder()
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

export const filter: Bench = {
  name: `4 conditions over ${tasks.length} tasks, ${TIMES} times`,
  run: () => repeat(() => SpecificationUtils.getSatisfiedItems(specification, tasks)),
  baseline: {
    name: 'a plain filter',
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
