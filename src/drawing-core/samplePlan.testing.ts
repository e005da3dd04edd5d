import type { PathFigureData, TextFigureData } from './parts/FigureData';

const COLORS = [
  [20, 20, 20],
  [90, 100, 110],
  [180, 60, 40],
  [40, 90, 170],
  [120, 160, 60, 0.6],
] as const;

/** A seeded pseudo-random generator: the same numbers in every run. */
export function makeRandom(seed = 1): () => number {
  let state = seed;
  return () => (state = (state * 16_807) % 2_147_483_647) / 2_147_483_647;
}

/** A drawing of short strokes in the colors of its layers, some filled, and of names of rooms, some turned. */
export function samplePlan(
  paths: number,
  texts: number,
  { width = 4000, height = 2500 } = {},
): (PathFigureData | TextFigureData)[] {
  const random = makeRandom();
  const near = (x: number, y: number) => ({ x: x + (random() - 0.5) * 60, y: y + (random() - 0.5) * 60 });
  const lines = Array.from({ length: paths }, (_, index): PathFigureData => {
    const [x, y] = [random() * width, random() * height];
    return {
      components: [
        { type: 'MOVE_TO', point: { x, y } },
        { type: 'LINE_TO', point: near(x, y) },
        index % 7 ? { type: 'LINE_TO', point: near(x, y) } : { type: 'CURVE_TO', points: [near(x, y), near(x, y)] },
      ],
      parameters: { color: COLORS[Math.floor(index / 40) % COLORS.length]!, filled: index % 50 === 0 },
    };
  });
  const names = Array.from({ length: texts }, (_, index): TextFigureData => ({
    position: { x: random() * width, y: random() * height },
    text: `Room ${index}`,
    font: { name: 'Arial', size: 8 + (index % 5), rotation: index % 9 ? undefined : 1.2 },
  }));
  return [...lines, ...names];
}
