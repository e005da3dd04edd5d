import { ObjectType } from '~/vocabulary/ObjectType';

/** How the plan viewer names the figures and the layer of annotations. */
export const ANNOTATION_CONST = { TYPE: ObjectType.ANNOTATION } as const;
