import { translate } from '~/i18n/translate';
import { ArchiveIcon, DeleteIcon, SaveIcon } from '~/components/icons/icons';
import type { MenuAction } from '~/components/menus/ActionMenuList';
import type { RowAction } from './RowAction';

const LOOKS = {
  download: { title: () => translate.getTranslate('attachments.download'), Icon: SaveIcon, color: undefined },
  archive: { title: () => translate.getTranslate('project.archive'), Icon: ArchiveIcon, color: 'error.main' },
  delete: { title: () => translate.getTranslate('confirmRemove.delete'), Icon: DeleteIcon, color: 'error.main' },
  cancel: { title: () => translate.getTranslate('confirmRemove.cancel'), Icon: undefined, color: undefined },
};

export const toMenuActions = <Row,>(actions: readonly RowAction<Row>[]): MenuAction<Row>[] =>
  actions.map(({ kind, run }) => {
    const { title, Icon, color } = LOOKS[kind];
    return {
      title: title(),
      icon: Icon && <Icon />,
      color,
      onClick: (_, row) => run(row),
    };
  });
