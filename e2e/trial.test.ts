import { test } from 'vitest';
import { Trial } from './trial/Trial.ts';

const { STEPS = 30, SEED = '1' } = process.env;
const MS_PER_STEP = 5000;

test.each(SEED.split(','))(
  'whatever was confirmed is on the server once, and all who share the project agree with it: seed %s',
  (seed) => new Trial(Number(seed)).run(Number(STEPS)),
  240_000 + Number(STEPS) * MS_PER_STEP,
);
