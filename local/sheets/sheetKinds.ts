import type { Words } from './layers.ts';

/** The size of every sheet of the sample, in its own units. */
export const SHEET_SIZE = { width: 3025, height: 2000 };

/** What the sheet maker can draw. The name of a folder begins with its kind: "facade-<anything>". */
export const sheetKinds = {
  offices: { title: ['План этажа', 'Floor plan'], mmPerUnit: 15 },
  flats: { title: ['План жилого этажа', 'Residential floor'], mmPerUnit: 15 },
  model: { title: ['Модель этажа', 'Floor model'], mmPerUnit: 15 },
  lighting: { title: ['План освещения', 'Lighting layout'], mmPerUnit: 15 },
  slab: { title: ['Опалубка плиты', 'Slab formwork'], mmPerUnit: 15 },
  facade: { title: ['Фасад', 'Elevation'], mmPerUnit: 15 },
  doors: { title: ['Ведомость дверей', 'Door schedule'], mmPerUnit: 15 },
  site: { title: ['Генплан', 'Site plan'], mmPerUnit: 100 },
} as const satisfies Record<string, { title: Words; mmPerUnit: number }>;

export type SheetKind = keyof typeof sheetKinds;
