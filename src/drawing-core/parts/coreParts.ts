import { BasePartClass } from './BasePartClass';
import { debuggingParts } from './debuggingParts';
import { FigureClass } from './FigureClass';
import { ImageFigureClass } from './ImageFigureClass';
import type { PartClass } from './PartClass';
import { TextFigureClass } from './TextFigureClass';

/** The figures that converted sheets consist of. */
export const coreParts: Readonly<Record<string, PartClass>> = {
  base: BasePartClass,
  figure: FigureClass,
  text: TextFigureClass,
  image: ImageFigureClass,
  ...debuggingParts,
};
