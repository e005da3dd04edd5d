export const PageFrameworkSettings = {
  /** Selects the element that holds the pages. */
  container: '.kv-container',
  /** Pages slide. */
  pageTransition: true,
  /** Pages come back where they were scrolled to. */
  scrollToTopPage: true,
};
