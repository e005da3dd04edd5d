import { ArchiveIcon, DeleteIcon, SaveIcon } from '~/components/icons/icons';
import type { MenuAction } from '~/components/menus/ActionMenuList';
import type { RowAction } from './RowAction';
import { words } from './words';

const LOOKS = {
  download: { Icon: SaveIcon, color: undefined },
  archive: { Icon: ArchiveIcon, color: 'error.main' },
  delete: { Icon: DeleteIcon, color: 'error.main' },
  cancel: { Icon: undefined, color: undefined },
};

export const toMenuActions = <Row,>(actions: readonly RowAction<Row>[]): MenuAction<Row>[] =>
  actions.map(({ kind, run }) => {
    const { Icon, color } = LOOKS[kind];
    return {
      title: words.text(`issueDialog.actions.${kind}`),
      icon: Icon && <Icon />,
      color,
      onClick: (_, row) => run(row),
    };
  });
