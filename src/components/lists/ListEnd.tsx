import { useEffect, useEffectEvent, useRef } from 'react';

interface Props {
  onReach: () => void;
  /** The last request added no items. `onReach` is then called only after the end has left the view and come back. */
  isStalled: boolean;
  isAtTop?: boolean;
  /** How far before the end of the list `onReach` is called, so that the next page arrives in time. */
  aheadPx?: number;
}

/**
 * Calls `onReach` when the end of its positioned parent comes into view, or is in view from the start. The marker
 * extends into the list instead of using the observer's `rootMargin`, which would require knowing the scroll container.
 */
export function ListEnd({ onReach, isStalled, isAtTop, aheadPx = 300 }: Props) {
  const marker = useRef<HTMLDivElement>(null);
  const reach = useEffectEvent(onReach);

  useEffect(() => {
    let isArmed = !isStalled;
    const observer = new IntersectionObserver((entries) => {
      isArmed ||= entries.some(({ isIntersecting }) => !isIntersecting);
      if (isArmed && entries.at(-1)!.isIntersecting) reach();
    });
    observer.observe(marker.current!);
    return () => observer.disconnect();
  }, [isStalled]);

  return (
    <div
      ref={marker}
      style={{
        position: 'absolute',
        [isAtTop ? 'top' : 'bottom']: 0,
        width: '100%',
        height: isStalled ? 2 : aheadPx,
        maxHeight: '100%',
        pointerEvents: 'none',
      }}
    />
  );
}
