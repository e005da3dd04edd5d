/** In pixels. */
export const SEARCH_COMPONENT_HEIGHT = 56;
