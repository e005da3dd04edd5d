import type { Bench } from './Bench.ts';

const RUNS = 9;
const ENOUGH_MS = 3000;

export interface Figures {
  name: string;
  unit: string;
  figure: number;
  baseline: string;
  baselineFigure: number;
  limit?: number;
  maxRatio?: number;
}

const median = (values: number[]) => values.toSorted((a, b) => a - b)[values.length >> 1]!;

/** Takes turns with the baseline, so that whatever else the machine does slows both; the first turn only warms up. */
export async function measure({ name, run, baseline, unit, limit, maxRatio }: Bench): Promise<Figures> {
  const figureOf = async (work: () => unknown) => {
    const startedAt = performance.now();
    const result = await work();
    return unit ? (result as number) : performance.now() - startedAt;
  };
  await figureOf(run);
  await figureOf(baseline.run);

  const [figures, baselineFigures]: [number[], number[]] = [[], []];
  const startedAt = performance.now();
  do {
    figures.push(await figureOf(run));
    baselineFigures.push(await figureOf(baseline.run));
  } while (figures.length < RUNS && performance.now() - startedAt < ENOUGH_MS);
  return {
    name,
    unit: unit ?? 'ms',
    figure: median(figures),
    baseline: baseline.name,
    baselineFigure: median(baselineFigures),
    limit,
    maxRatio,
  };
}
