export const DomUtils = {
  isVisible: (element: Element | null | undefined): boolean => Boolean(element?.getBoundingClientRect().height),
};
