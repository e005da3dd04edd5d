export type Words = readonly [russian: string, english: string];

export type Color = readonly number[];

/** The layers of all drawings, from the lowest up. */
export const layers = {
  ground: { name: ['Благоустройство', 'Landscape'], color: [129, 152, 120] },
  axes: { name: ['Оси', 'Grid'], color: [198, 110, 100] },
  hatch: { name: ['Штриховка', 'Hatching'], color: [144, 164, 174] },
  furniture: { name: ['Мебель', 'Furniture'], color: [141, 110, 99] },
  stairs: { name: ['Лестницы', 'Stairs'], color: [84, 110, 122] },
  walls: { name: ['Стены', 'Walls'], color: [38, 50, 56] },
  windows: { name: ['Окна', 'Windows'], color: [2, 136, 209] },
  doors: { name: ['Двери', 'Doors'], color: [21, 101, 192] },
  lighting: { name: ['Освещение', 'Lighting'], color: [230, 120, 0] },
  dimensions: { name: ['Размеры', 'Dimensions'], color: [69, 90, 100] },
  labels: { name: ['Надписи', 'Labels'], color: [33, 33, 33] },
  frame: { name: ['Рамка и штамп', 'Title block'], color: [33, 33, 33] },
} as const satisfies Record<string, { name: Words; color: Color }>;

export type Layer = keyof typeof layers;
