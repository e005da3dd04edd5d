/*
 * Weighs what isolation costs: one function changes the same record ROWS times, first compiled by
 * the evaluator from its source text, then called directly in the page.
 */
import { HookEvaluator } from '~/data/hooks/HookEvaluator';
import type { Bench } from '../Bench.ts';

const ROWS = 1000;
const item = {
  id: 'a1',
  data: Object.fromEntries(
    Array.from({ length: 60 }, (_, index) => [`question-${index}`, `An answer of site ${index}`]),
  ),
};

const evaluator = new HookEvaluator();
await evaluator.start();
/**
 * Only its text reaches the evaluator, so it may use nothing but its argument.
 */
const change = ({ item: { data, ...rest } }: { item: typeof item }) => ({ ...rest, data: { ...data, isDone: true } });
const isolated = evaluator.compile(String(change));

export const rows: Bench = {
  name: `a hook changes ${ROWS} records of 2 KB`,
  run() {
    for (let row = 0; row < ROWS; row++) isolated({ item });
  },
  baseline: {
    name: 'in the page, not isolated',
    run() {
      for (let row = 0; row < ROWS; row++) change(structuredClone({ item }));
    },
  },
};
