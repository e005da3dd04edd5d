import {
  FenpointAnnotationBoxClass,
  FenpointAnnotationCircleClass,
  shapeParts,
} from '~/drawing-core/annotations/shapeParts';
import type { PartClass } from '~/drawing-core/parts/PartClass';
import { ImageChunkClass } from './ImageChunkClass';
import { PolygonChunkClass } from './PolygonChunkClass';
import { resizable } from './resizable';
import { TextChunkClass } from './TextChunkClass';

/** All that users draw on the drawings of buildings, by the names that the records carry. */
export const markParts: Readonly<Record<string, PartClass>> = {
  ...shapeParts,
  'anno-box': resizable(FenpointAnnotationBoxClass),
  'anno-circle': resizable(FenpointAnnotationCircleClass, { scaling: true }),
  'anno-polygon': PolygonChunkClass,
  'anno-text': TextChunkClass,
  'anno-image': ImageChunkClass,
};
