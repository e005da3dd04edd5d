import type { ShapeRecord } from '~/cafm-viewer/host/CafmHost';
import type { ImageMark } from '~/cafm-viewer/marks/ImageChunkClass';
import { isPlainObject } from '~/kernel/values/objects/isPlainObject';
import type { ViewItem } from '../display/ViewItem';

export type CafmMark = ShapeRecord;
export type CafmPin = ImageMark & Pick<ShapeRecord, 'item'>;

/** A place on a drawing, as forms store it. */
export interface CafmFormData {
  pin: CafmPin;
  shapes: readonly CafmMark[];
  /** The drawing, as its view returned it. */
  document: ViewItem | null;
}

/** The marks of a stored place, which scripts of the organisation can write, too. */
export function toMarks({ pin, shapes }: { pin?: unknown; shapes?: unknown } = {}): readonly CafmMark[] {
  const marks = [pin, ...(Array.isArray(shapes) ? shapes : [])].filter(isPlainObject);
  // The viewer would give them other ids at each opening, which would look like changes of the user.
  return marks.map((mark, index) => ({ ...mark, id: mark.id || `mark ${index}` })) as unknown as CafmMark[];
}
