import { ShapeAnnotationClass } from '~/drawing-core/annotations/ShapeAnnotationClass';
import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import { ImageChunkClass } from './ImageChunkClass';
import { TextChunkClass } from './TextChunkClass';

/** Anything that users draw on a drawing. */
export type Mark = ShapeAnnotationClass | TextChunkClass | ImageChunkClass;

/** What hosts store of a mark. Added again, it gives the same mark. */
export type MarkRecord = ReturnType<Mark['getStruct']>;

export const isMark = (part: BasePartClass): part is Mark =>
  [ShapeAnnotationClass, TextChunkClass, ImageChunkClass].some((Kind) => part instanceof Kind);
