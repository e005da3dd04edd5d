import { useLayoutEffect, useState } from 'react';

/** Returns an element's rectangle and renders again when it is resized. The element must exist at the first layout. */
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
