import type { ImageFigureData, PathFigureData, TextFigureData } from '~/drawing-core/parts/FigureData';
import type { CafmObjectRecord } from '~/cafm-viewer/objects/CafmObjectClass';
import type { Layer, Words } from './layers.ts';
import { Pen } from './Pen.ts';

export type Figure = PathFigureData | TextFigureData | ImageFigureData;

export type Language = 'ru' | 'en';

/** A drawing in the making. Pens take millimetres of the building, and leave figures in units of the sheet. */
export class Draft {
  readonly figures = new Map<Layer, Figure[]>();
  readonly objects: { group: string; layer: Layer; record: CafmObjectRecord }[] = [];
  /** The pictures that figures refer to, by their path in the folder. */
  readonly pictures = new Map<string, string>();

  constructor(
    readonly language: Language,
    readonly mmPerUnit: number,
    /** The size of the paper, in millimetres of the building. */
    readonly width: number,
    readonly height: number,
    /** The measure of the frame and of dimensions, which look alike at every scale. */
    readonly nib = mmPerUnit,
  ) {}

  pen(layer: Layer): Pen {
    return new Pen(this, layer);
  }

  say([russian, english]: Words): string {
    return this.language === 'ru' ? russian : english;
  }

  /** With a comma in Russian. */
  decimal(value: number, digits: number): string {
    return value.toFixed(digits).replace('.', this.say([',', '.']));
  }

  add(layer: Layer, figure: Figure): void {
    const figures = this.figures.get(layer) ?? [];
    this.figures.set(layer, figures);
    figures.push(figure);
  }
}
