import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react';
import type { ViewItem } from '../display/ViewItem';
import { ViewWithSearch } from './ViewWithSearch';
import { ViewWithSearchManagerPresenter } from './ViewWithSearchManagerPresenter';

interface Props {
  /** Read once, like `values`: use it as the key to show another view. */
  viewId: string;
  /** The items that are selected at first. */
  values: readonly ViewItem[];
  disabled?: boolean;
  multiple?: boolean;
  scrollableTarget: RefObject<HTMLElement | null>;
  /** Receives the whole selection. */
  onChange: (items: readonly ViewItem[]) => void;
}

/** The items of a view, to be selected in place. */
export function ViewWithSearchManager({ disabled = false, scrollableTarget, onChange, ...showing }: Props) {
  const place = useRef<HTMLDivElement>(null);
  const change = useEffectEvent(onChange);
  const [presenter] = useState(() => new ViewWithSearchManagerPresenter((items) => change(items)));
  const open = useEffectEvent(() =>
    presenter.init({ ...showing, container: place.current!, scrollableTarget: scrollableTarget.current }),
  );

  useEffect(() => {
    void open();
    return () => presenter.unmount();
  }, [presenter]);
  useEffect(() => presenter.setDisabled(disabled), [presenter, disabled]);

  return <ViewWithSearch presenter={presenter} viewRef={place} />;
}
