import { observer } from 'mobx-react-lite';
import { type RefObject, useEffect, useRef } from 'react';
import { getScreenType } from '../root/getScreenType';
import type { SelectDialogViewModel } from '../view-models/SelectDialogViewModel';
import { ListWithAddButton, type ListWithAddButtonProps } from './ListWithAddButton';
import { SelectDialog, type SelectDialogProps } from './SelectDialog';
import type { SelectionPresenter } from './SelectionPresenter';
import type { ViewRecord } from './ViewRecord';

export interface SelectFieldWithListProps<Entity extends { id: string }, Item extends ViewRecord, Chosen> {
  viewModel: SelectDialogViewModel<SelectionPresenter<Entity, Item>>;
  items: readonly Chosen[];
  disabled?: boolean;
  onDelete?: (id: string) => void;
  onClose?: () => void;
  /** Called before the dialog opens. Pass the presenter its data here. */
  onClickField?: () => void;
  contentRef?: RefObject<HTMLDivElement | null>;
  listWithAddButtonProps?: Partial<ListWithAddButtonProps<Chosen>>;
  selectDialogProps?: Partial<SelectDialogProps<Item>>;
}

export const SelectFieldWithList = observer(
  <Entity extends { id: string }, Item extends ViewRecord, Chosen extends ViewRecord>({
    viewModel,
    items,
    disabled,
    onDelete,
    onClose = () => viewModel.close(),
    onClickField,
    contentRef,
    listWithAddButtonProps,
    selectDialogProps,
  }: SelectFieldWithListProps<Entity, Item, Chosen>) => {
    const { isOpen, selectionPresenter: presenter } = viewModel;
    const { isMultiSelect, resetScrollSwitch, selectedItemsIds } = presenter;
    const ownRef = useRef<HTMLDivElement>(null);
    const ref = contentRef ?? ownRef;

    // Closing also flips `resetScrollSwitch`, but the rows must not jump while the dialog fades out.
    useEffect(() => {
      if (isOpen) ref.current?.scrollTo({ top: 0 });
    }, [ref, resetScrollSwitch, isOpen]);
    // If the field unmounts while open, its presenter would stay subscribed and the page locked.
    useEffect(
      () => () => {
        if (viewModel.isOpen) viewModel.close();
      },
      [viewModel],
    );

    function open(): void {
      if (disabled) return;
      onClickField?.();
      viewModel.open();
    }

    return (
      <>
        <ListWithAddButton
          items={items}
          multiple={isMultiSelect}
          disabled={disabled}
          onAdd={open}
          onClickItem={isMultiSelect ? undefined : open}
          onDelete={onDelete}
          {...listWithAddButtonProps}
        />
        <SelectDialog
          isOpen={isOpen}
          title={presenter.getTitle()}
          items={presenter.items}
          // The dialog accepts no empty choice, but here it empties a field that has a value.
          selectedItemsIds={selectedItemsIds.length ? selectedItemsIds : items.map(({ id }) => id)}
          searchViewModel={presenter.searchViewModel}
          isMultiSelect={isMultiSelect}
          withActionButtons={isMultiSelect}
          onSelect={() => presenter.onApply()}
          onClickItem={(item) => presenter.onSelectItem(item)}
          onClose={onClose}
          {...selectDialogProps}
          dialogContentProps={{ ref, ...selectDialogProps?.dialogContentProps }}
          isWideScreen={getScreenType().isWideScreen}
        />
      </>
    );
  },
);
