import { expect, test } from 'vitest';
import { LoopSequenceClass } from './LoopSequenceClass';

test('goes round', () => {
  const orders = new LoopSequenceClass(['up', 'down']);
  expect(['up', 'down', 'unknown', undefined].map((value) => orders.getNext(value))).toEqual([
    'down',
    'up',
    'up',
    'up',
  ]);
  expect(new LoopSequenceClass<string>([]).getNext('up')).toBeUndefined();
});
