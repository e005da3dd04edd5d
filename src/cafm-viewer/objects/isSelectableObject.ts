import type { BasePartClass } from '~/drawing-core/parts/BasePartClass';
import { CafmObjectClass } from './CafmObjectClass';

/** Whether a figure is a device or another object that lies over the others. */
export const isSelectableObject = (part: BasePartClass): boolean =>
  part instanceof CafmObjectClass && part.customObjectType() === CafmObjectClass.SUB_TYPE;
