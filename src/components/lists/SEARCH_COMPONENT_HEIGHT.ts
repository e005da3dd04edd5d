/** px. */
export const SEARCH_COMPONENT_HEIGHT = 56;
