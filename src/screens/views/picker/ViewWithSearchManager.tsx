import { observer } from 'mobx-react-lite';
import { type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react';
import { ViewWithSearch } from './ViewWithSearch';
import { type PickedItem, ViewWithSearchManagerPresenter } from './ViewWithSearchManagerPresenter';

interface Props {
  /** Read once, like `values`: use it as the key to show another view. */
  viewId: string;
  /** The items that are selected at first. */
  values: readonly PickedItem[];
  disabled?: boolean;
  multiple?: boolean;
  scrollableTarget: RefObject<HTMLElement | null>;
  /** Receives the whole selection. */
  onChange: (items: PickedItem[]) => void;
}

/** The items of a view, to be selected in place. */
export const ViewWithSearchManager = observer(
  ({ viewId, values, disabled = false, multiple, scrollableTarget, onChange }: Props) => {
    const place = useRef<HTMLDivElement>(null);
    const change = useEffectEvent(onChange);
    const [presenter] = useState(
      () => new ViewWithSearchManagerPresenter({ multiple, onChange: (items) => change(items) }),
    );
    const open = useEffectEvent(() => {
      const container = place.current!;
      void presenter.init({ viewId, values, container, scrollableTarget: scrollableTarget.current });
    });
    useEffect(() => {
      open();
      return () => presenter.unmount();
    }, [presenter]);
    useEffect(() => presenter.setDisabled(disabled), [presenter, disabled]);

    return (
      <ViewWithSearch
        viewRef={place}
        searchValue={presenter.searchValue}
        onChangeSearchValue={(text) => presenter.onChangeSearchValue(text)}
      />
    );
  },
);
