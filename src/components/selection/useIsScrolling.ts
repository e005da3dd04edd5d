import { type RefObject, useEffect, useState } from 'react';

/** Safari has no `scrollend` event in older versions. A list that glides raises `scroll` much more often than this. */
const STILL_AFTER_MS = 150;

/** Whether the element, or a list within it, is being scrolled. Only followed while `isShown`. */
export function useIsScrolling(element: RefObject<HTMLElement | null>, isShown: boolean): boolean {
  const [isScrolling, setIsScrolling] = useState(false);
  useEffect(() => {
    if (!isShown) return;
    const followed = element.current;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const stop = () => {
      clearTimeout(timer);
      setIsScrolling(false);
    };
    const follow = () => {
      clearTimeout(timer);
      setIsScrolling(true);
      timer = setTimeout(stop, STILL_AFTER_MS);
    };
    followed?.addEventListener('scroll', follow, true);
    return () => {
      followed?.removeEventListener('scroll', follow, true);
      stop();
    };
  }, [element, isShown]);
  return isScrolling;
}
