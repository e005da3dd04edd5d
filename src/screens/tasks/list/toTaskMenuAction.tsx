import Unarchive from '@mui/icons-material/UnarchiveOutlined';
import { translate } from '~/i18n/translate';
import { ArchiveIcon, DeleteIcon } from '~/components/icons/icons';
import type { MenuAction } from '~/components/menus/ActionMenuList';
import type { TaskAction } from './makeTaskListItem';
import type { TaskActionKind } from './TaskActions';

const LOOKS = {
  archive: { title: 'project.archive', Icon: ArchiveIcon },
  restore: { title: 'restore.title', Icon: Unarchive },
  erase: { title: 'erase.title', Icon: DeleteIcon },
};

/** Turns an action into a button or menu entry. */
export function toTaskMenuAction({ kind, disabled }: TaskAction, run: (kind: TaskActionKind) => unknown): MenuAction {
  const { title, Icon } = LOOKS[kind];
  return { title: translate.getTranslate(title), icon: <Icon />, disabled, onClick: () => run(kind) };
}
