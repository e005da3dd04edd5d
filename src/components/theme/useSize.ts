import { useLayoutEffect, useState } from 'react';

/** Follows the size of an element, which must exist when the component is first laid out. */
export function useSize(element: Element | null | undefined): DOMRectReadOnly | undefined {
  const [size, setSize] = useState<DOMRectReadOnly>();
  useLayoutEffect(() => {
    if (!element) return;
    setSize(element.getBoundingClientRect());
    const observer = new ResizeObserver(([entry]) => setSize(entry.contentRect));
    observer.observe(element);
    return () => observer.disconnect();
  }, [element]);
  return size;
}
