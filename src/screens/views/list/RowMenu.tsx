import { useEffect, useState } from 'react';
import { confirmDelete } from '~/components/dialogs/confirm/confirmDelete';
import { ListViewItemMenuContent } from '../actions/ListViewItemMenuContent';
import type { ViewDisplayItemsPresenter } from '../display/ViewDisplayItemsPresenter';
import { getText, type Value } from '../display/ValueText';
import type { RenderItem } from '../display/ViewItem';

interface Props {
  item: RenderItem & { title?: Value };
  presenter: Pick<ViewDisplayItemsPresenter, 'canDelete' | 'canReport' | 'onRemoveItem' | 'onClickReport'>;
}

/** The menu of one item. Only when it opens is the item asked whether it may be deleted. */
export function RowMenu({ item, presenter }: Props) {
  const [canDelete, setCanDelete] = useState(false);
  useEffect(() => {
    void presenter.canDelete(item).then(setCanDelete);
  }, [presenter, item]);

  return (
    <ListViewItemMenuContent
      canDelete={canDelete}
      handleDelete={() => void confirmDelete(() => presenter.onRemoveItem(item.id), { message: getText(item.title) })}
      handleGenerate={presenter.canReport ? () => presenter.onClickReport(item.id) : undefined}
    />
  );
}
