import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import { isMark } from '../marks/Mark';
import { CafmObjectClass } from '../objects/CafmObjectClass';

/** The id by which hosts know a figure. Only objects and marks have one. */
export function getObjectId(figure: BasePartClass | undefined): string | undefined {
  return figure && (figure instanceof CafmObjectClass || isMark(figure)) ? figure.objectId() : undefined;
}
