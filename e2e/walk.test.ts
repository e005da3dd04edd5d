import { test } from 'vitest';
import { openApp } from './steps/journey.ts';
import { RandomWalk } from './steps/RandomWalk.ts';

const { STEPS = 10, SEED = '0,4,11' } = process.env;
const USERS = ['orlova', 'petrov', 'clarke'] as const;
const MS_PER_STEP = 20_000;

/** Twelve seeds in a row are all users, each in a browser and on a phone, with and without faults. */
async function walk(seed: number): Promise<void> {
  const [user, phone, faults] = [USERS[seed % 3]!, Math.floor(seed / 3) % 2 === 1, Math.floor(seed / 6) % 2 === 1];
  const { page, space } = await openApp({ as: user, phone });
  await new RandomWalk({ page, space, user, phone, faults, seed }).take(Number(STEPS));
}

test(
  `random walks leave nobody stuck, seeds ${SEED}`,
  () => Promise.all(SEED.split(',').map((seed) => walk(Number(seed)))),
  120_000 + Number(STEPS) * MS_PER_STEP,
);
