import type { ReactNode } from 'react';
import { useTexts } from '~/i18n/useTexts';
import type { DialogAction } from '../dialogs/parts/DialogAction';
import { KeptWhileClosing } from '../dialogs/parts/KeptWhileClosing';
import { UniversalDialog, type UniversalDialogProps } from '../dialogs/UniversalDialog';
import { ListWithDividers } from '../lists/ListWithDividers';
import type { SelectionListProps } from '../lists/SelectionList';
import { CORNER_RADIUS } from '../theme/sizes/CORNER_RADIUS';
import { SelectionItem } from './SelectionItem';
import type { ViewRecord } from './ViewRecord';

export interface SelectDialogProps<Item>
  extends
    Omit<UniversalDialogProps, 'actions' | 'children'>,
    Pick<SelectionListProps, 'isMultiSelect' | 'searchViewModel' | 'isLoading' | 'emptyList'> {
  items?: readonly Item[];
  selectedItemsIds?: readonly string[];
  withActionButtons?: boolean;
  isDisabledApplyButton?: boolean;
  /** The default row closes the dialog when clicked, so a multiple selection needs its own. */
  renderItem?: (item: Item, index: number) => ReactNode;
  /** Replaces the whole list. */
  content?: ReactNode;
  onClickItem?: (item: Item) => void;
  /** Called by the "Ready" button. */
  onSelect?: () => void;
}

const SIDE_BY_SIDE: Partial<DialogAction> = {
  fullWidth: true,
  size: 'large',
  style: { borderRadius: CORNER_RADIUS.MEDIUM },
};

export function SelectDialog<Item extends ViewRecord>({
  items = [],
  selectedItemsIds = [],
  isMultiSelect = false,
  withActionButtons = false,
  isDisabledApplyButton = false,
  renderItem,
  content,
  searchViewModel,
  isLoading = false,
  emptyList,
  onClickItem,
  onSelect,
  ...frame
}: SelectDialogProps<Item>) {
  const text = useTexts();
  const { isOpen, isWideScreen, onClose } = frame;

  const cancel: DialogAction = {
    title: text('common:common.cancel'),
    buttonVariant: 'outlined',
    uiTestId: 'cancelButton',
    onClick: onClose,
  };
  const ready: DialogAction = {
    title: text('common:common.ready'),
    buttonVariant: 'contained',
    color: 'primary',
    uiTestId: 'selectButton',
    disabled: isDisabledApplyButton || !selectedItemsIds.length,
    onClick: onSelect,
  };
  const actions = isWideScreen ? [ready] : [cancel, ready].map((action) => ({ ...action, ...SIDE_BY_SIDE }));

  function chooseAndClose(item: Item): void {
    onClickItem?.(item);
    onClose?.();
  }

  return (
    <UniversalDialog {...frame} actions={withActionButtons ? actions : undefined}>
      <KeptWhileClosing isOpen={isOpen}>
        {content ?? (
          <ListWithDividers
            items={items}
            renderItem={
              renderItem ?? ((item) => <SelectionItem item={item} title={item.name} onClick={chooseAndClose} />)
            }
            isMultiSelect={isMultiSelect}
            searchViewModel={searchViewModel}
            isLoading={isLoading}
            emptyList={emptyList}
            isWideScreen={isWideScreen}
            // On narrow screens the on-screen keyboard would cover the rows.
            autofocus={isWideScreen}
          />
        )}
      </KeptWhileClosing>
    </UniversalDialog>
  );
}
