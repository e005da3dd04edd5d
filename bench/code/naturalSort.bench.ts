import { NaturalSort } from '~/kernel/text/NaturalSort';
import type { Bench } from '../Bench.ts';

/** Primes spread the numbers, so that no part of the list is sorted already. */
const sheets = Array.from({ length: 20_000 }, (_, index) => ({
  name: `Секция ${(index * 7919) % 97}, этаж ${(index * 104_729) % 31}, лист ${(index * 15_485_863) % 20_011}`,
}));
const collator = new Intl.Collator('ru', { numeric: true });

export const names: Bench = {
  name: 'natural order of 20,000 names',
  run: () => NaturalSort([...sheets], 'name'),
  baseline: {
    name: 'Intl.Collator with numeric',
    run: () => [...sheets].sort((a, b) => collator.compare(a.name, b.name)),
  },
};
