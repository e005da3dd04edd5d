export const PageFrameworkSettings = {
  /** Selects the element that holds the pages. */
  container: '.kv-container',
  pageTransition: true,
  /** Whether a page's scroll position is restored when it is shown again. */
  scrollToTopPage: true,
};
