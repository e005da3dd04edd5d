export type Words = readonly [russian: string, english: string];

export type Color = readonly number[];

/** The layers of all drawings, from the lowest up. Their inks are dark, since lines fade on a small screen. */
export const layers = {
  picture: { name: ['Изображение', 'Picture'], color: [33, 33, 33] },
  ground: { name: ['Благоустройство', 'Landscape'], color: [60, 85, 55] },
  axes: { name: ['Оси', 'Grid'], color: [140, 60, 55] },
  masonry: { name: ['Кладка', 'Masonry'], color: [176, 190, 197] },
  hatch: { name: ['Штриховка', 'Hatching'], color: [84, 110, 122] },
  furniture: { name: ['Мебель', 'Furniture'], color: [78, 52, 46] },
  stairs: { name: ['Лестницы', 'Stairs'], color: [38, 50, 56] },
  walls: { name: ['Стены', 'Walls'], color: [38, 50, 56] },
  windows: { name: ['Окна', 'Windows'], color: [1, 87, 155] },
  doors: { name: ['Двери', 'Doors'], color: [13, 71, 161] },
  lighting: { name: ['Освещение', 'Lighting'], color: [170, 70, 0] },
  dimensions: { name: ['Размеры', 'Dimensions'], color: [38, 50, 56] },
  labels: { name: ['Надписи', 'Labels'], color: [33, 33, 33] },
  frame: { name: ['Рамка и штамп', 'Title block'], color: [33, 33, 33] },
} as const satisfies Record<string, { name: Words; color: Color }>;

export type Layer = keyof typeof layers;
