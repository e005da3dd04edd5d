/** What the engine's components do to elements. */
export const DomHelper = {
  addClass: (element: Element, name: string): void => element.classList.add(name),
  removeClass: (element: Element, name: string): void => element.classList.remove(name),
  closest: (element: Element, name: string): Element | undefined =>
    element.closest(`.${CSS.escape(name)}`) ?? undefined,
  show: (element: HTMLElement): void => element.style.setProperty('display', 'block'),
  hide: (element: HTMLElement): void => element.style.setProperty('display', 'none'),
  insertAfter: (element: Element, reference: Element): void => reference.after(element),
  /** Detaches the element. The caller keeps its reference to put it back. */
  moveToFragment: (element: Element): void => element.remove(),

  /** Moves, then scales. The view never turns, so the angles are not read. */
  setCSSTransform(element: HTMLElement, x: number, y: number, _a: 0, _b: 0, scale: number, _c: 0): void {
    // Even a transform that changes nothing would keep the element on a layer of its own.
    element.style.transform = x || y || scale !== 1 ? `translate(${x}px, ${y}px) scale(${scale})` : '';
  },
};
