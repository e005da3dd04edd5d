import { observer } from 'mobx-react-lite';
import type { PickedItem } from './ViewWithSearchManagerPresenter';

interface Props {
  viewId?: string;
  multiple?: boolean;
  isOpen: boolean;
  title?: string;
  /** What has been picked so far. */
  values: readonly PickedItem[];
  /** Values by filter path, which always narrow the view. */
  variables?: Readonly<Record<string, unknown>>;
  onClose: () => void;
  /** Receives all picked items. */
  onApply: (items: PickedItem[]) => void;
}

/** A dialog in which items of a view are picked. */
export const DialogViewManager = observer((_props: Props) => null);
