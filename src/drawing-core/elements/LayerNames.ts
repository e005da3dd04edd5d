/** The layer and group of figures that name none. */
export const LayerNames = { CONST_UNDEFINED_LAYER: '__undefined_layer__', CONST_DEFAULT_GROUP_LAYER: 'base' } as const;
