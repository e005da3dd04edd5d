import Box from '@mui/material/Box';
import { observer } from 'mobx-react-lite';
import { type RefObject, useEffect, useEffectEvent, useRef } from 'react';
import { useTexts } from '~/i18n/useTexts';
import { hotKeys } from '~/page-framework/core/hotKeys';
import type { DialogAction } from '~/components/dialogs/parts/DialogAction';
import { UniversalDialog } from '~/components/dialogs/UniversalDialog';
import { ListWithDividers } from '~/components/lists/ListWithDividers';
import { getScreenType } from '~/components/root/getScreenType';
import type { CheckedFilter } from '../picker/CheckedFilter';
import { ViewFilter } from '../picker/ViewFilter';
import { FilterDialogItem } from './FilterDialogItem';
import type { FilterDialogPresenter } from './FilterDialogPresenter';

interface Props {
  /** A new one for each opening. */
  presenter: FilterDialogPresenter;
  open: boolean;
  onChange: (filters: readonly CheckedFilter[]) => void;
  onClose: () => void;
}

interface ContentProps {
  presenter: FilterDialogPresenter;
  contentRef: RefObject<HTMLElement | null>;
  onApply: () => void;
}

const Content = observer(({ presenter, contentRef, onApply }: ContentProps) => {
  const { showFilter, currentFilter, filtersBySearch } = presenter;
  const { isWideScreen } = getScreenType();
  const apply = useEffectEvent(() => presenter.canApply && onApply());
  useEffect(() => hotKeys(contentRef.current!, { 'Ctrl+Enter': () => apply() }), [contentRef]);
  useEffect(() => {
    // The row or button that was pressed is gone. Without the focus, the dialog would not hear Escape.
    if (document.activeElement === document.body) contentRef.current?.focus();
  }, [contentRef, showFilter]);

  if (showFilter && currentFilter) {
    return (
      <Box sx={{ pt: isWideScreen ? 2 : 0 }}>
        <ViewFilter
          key={currentFilter.index}
          currentFilter={currentFilter}
          contentRef={contentRef}
          onChange={presenter.setFilter}
          onDataValidation={presenter.setIsValidData}
        />
      </Box>
    );
  }
  return (
    <ListWithDividers
      items={filtersBySearch.map((filter) => ({ id: String(filter.index), filter }))}
      searchViewModel={presenter}
      autofocus={isWideScreen}
      isWideScreen={isWideScreen}
      renderItem={({ id, filter }) => (
        <FilterDialogItem
          key={id}
          item={filter}
          isSelected={filter === currentFilter}
          onClick={presenter.onClickItem}
        />
      )}
    />
  );
});

/** The filters of a view: a list, from which one of them opens. The page receives the changes together. */
export const FilterDialog = observer(({ presenter, open, onChange, onClose }: Props) => {
  const text = useTexts();
  const contentRef = useRef<HTMLDivElement>(null);
  const { isWideScreen } = getScreenType();
  const { showFilter, currentFilter, canApply } = presenter;
  const apply = () => onChange(presenter.filters);
  const size = isWideScreen ? ({ size: 'medium' } as const) : ({ size: 'large', fullWidth: true } as const);
  const actions: DialogAction[] = [
    {
      title: text('common:common.cancel'),
      buttonVariant: 'outlined',
      uiTestId: 'cancelButton',
      onClick: onClose,
      ...size,
    },
    {
      title: text('common:common.apply'),
      buttonVariant: 'contained',
      color: 'primary',
      uiTestId: 'applyButton',
      disabled: !canApply,
      tooltip: { title: text('common:common.applyFilters'), hotKey: 'Ctrl + Enter' },
      onClick: apply,
      ...size,
    },
  ];
  return (
    <UniversalDialog
      isOpen={open}
      isWideScreen={isWideScreen}
      title={(showFilter && currentFilter?.value.title) || text('common:common.filters')}
      withBackIcon={showFilter}
      onBack={presenter.onClickBack}
      onClose={onClose}
      actions={actions}
      // A calendar opens outside of the dialog.
      dialogProps={{ disableEnforceFocus: true }}
      dialogContentProps={{ ref: contentRef }}
    >
      <Content presenter={presenter} contentRef={contentRef} onApply={apply} />
    </UniversalDialog>
  );
});
