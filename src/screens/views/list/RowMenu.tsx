import { useEffect, useState } from 'react';
import { useTexts } from '~/i18n/useTexts';
import { confirmedAction } from '~/components/dialogs/confirmedAction';
import { getScreenType } from '~/components/root/getScreenType';
import { ListViewItemMenuContent } from '../actions/ListViewItemMenuContent';
import type { ViewDisplayItemsPresenter } from '../display/ViewDisplayItemsPresenter';
import type { RenderItem } from '../display/ViewItem';

interface Props {
  item: RenderItem;
  presenter: Pick<ViewDisplayItemsPresenter, 'canDelete' | 'canReport' | 'onRemoveItem' | 'onClickReport'>;
}

/** The menu of one item. Only when it opens is the item asked whether it may be deleted. */
export function RowMenu({ item, presenter }: Props) {
  const text = useTexts();
  const [canDelete, setCanDelete] = useState(false);
  useEffect(() => {
    void presenter.canDelete(item).then(setCanDelete);
  }, [presenter, item]);

  const remove = () =>
    confirmedAction({
      question: {
        title: text('common:common.confirmDelete'),
        confirmLabel: text('common:common.delete'),
        cancelLabel: text('common:common.cancel'),
        isAlert: true,
        titleVariant: getScreenType().isWideScreen ? 'body1' : 'body2',
        confirmUiTestId: 'applyDelete',
        cancelUiTestId: 'cancelButton',
      },
      run: () => presenter.onRemoveItem(item.id),
    });
  return (
    <ListViewItemMenuContent
      canDelete={canDelete}
      handleDelete={() => void remove()}
      handleGenerate={presenter.canReport ? () => presenter.onClickReport(item.id) : undefined}
    />
  );
}
