import { type RefObject, useEffect, useEffectEvent, useRef } from 'react';

interface Presenter {
  showView(viewId: string, container: HTMLElement, removable: boolean): Promise<void>;
  clearView(): void;
}

interface ShownView {
  /** The element for the view. */
  place: RefObject<HTMLDivElement | null>;
  /** Reads the view again, for example after a failure. */
  show: () => Promise<void>;
}

/** Shows a view in a field for as long as the field is mounted. With `removable`, its items can be removed. */
export function useShownView(presenter: Presenter, viewId: string, removable = false): ShownView {
  const place = useRef<HTMLDivElement>(null);
  const show = () => presenter.showView(viewId, place.current!, removable);
  const open = useEffectEvent(show);
  useEffect(() => {
    void open();
    return () => presenter.clearView();
  }, [presenter, viewId, removable]);
  return { place, show };
}
