import { useEffect, useEffectEvent, useRef } from 'react';

interface Props {
  onReach: () => void;
  /** The last request has brought nothing: the end has to leave the view and come back for another. */
  isStalled: boolean;
  isAtTop?: boolean;
}

/** How far before the end more is asked for, so that it is there in time. */
const AHEAD_PX = 300;

/**
 * Tells when the end of its positioned parent comes into view, also when it is there from the start. It reaches into the
 * list instead of giving the observer a margin: so it is seen through whatever scrolls, without knowing what does.
 */
export function ListEnd({ onReach, isStalled, isAtTop }: Props) {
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
        height: isStalled ? 2 : AHEAD_PX,
        maxHeight: '100%',
        pointerEvents: 'none',
      }}
    />
  );
}
