import { createTheme, type Shadows } from '@mui/material/styles';

type Layer = readonly [y: number, blur: number, percent: number];

const SOFT = '51 51 51';
const BLACK = '0 0 0';

/** The levels that differ from the kit's. Level 2 casts upwards, for bars along the bottom of the window. */
const SOFT_LEVELS: Readonly<Record<number, readonly [Layer, Layer, Layer]>> = {
  1: [
    [1, 2, 4],
    [1, 1, 1],
    [0.5, 0.5, 2],
  ],
  2: [
    [-1, 2, 4],
    [-1, 1, 1],
    [-0.5, 0.5, 2],
  ],
  3: [
    [1, 3, 10],
    [2, 1, 2],
    [1, 1, 4],
  ],
  4: [
    [1, 5, 10],
    [3, 1, 2],
    [2, 2, 4],
  ],
  5: [
    [1, 8, 10],
    [3, 3, 2],
    [3, 4, 4],
  ],
  6: [
    [2, 4, 10],
    [1, 10, 2],
    [4, 5, 4],
  ],
  7: [
    [3, 5, 10],
    [1, 18, 2],
    [6, 10, 4],
  ],
  8: [
    [5, 5, 10],
    [3, 14, 2],
    [8, 10, 4],
  ],
  9: [
    [5, 6, 10],
    [3, 16, 2],
    [9, 12, 4],
  ],
  12: [
    [7, 8, 10],
    [5, 22, 2],
    [12, 17, 4],
  ],
  16: [
    [8, 10, 10],
    [6, 30, 2],
    [16, 24, 4],
  ],
  24: [
    [11, 15, 10],
    [9, 46, 2],
    [24, 38, 4],
  ],
};

const draw = (level: number, layers: readonly Layer[]) =>
  layers
    .map(
      ([y, blur, percent], index) => `0 ${y}px ${blur}px rgb(${level === 4 && index < 2 ? BLACK : SOFT} / ${percent}%)`,
    )
    .join(', ');

export const shadows = createTheme().shadows.map((standard, level) =>
  SOFT_LEVELS[level] ? draw(level, SOFT_LEVELS[level]) : standard,
) as Shadows;
