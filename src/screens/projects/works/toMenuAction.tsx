import ContentCopy from '@mui/icons-material/ContentCopyOutlined';
import Unarchive from '@mui/icons-material/UnarchiveOutlined';
import { translate } from '~/i18n/translate';
import { ArchiveIcon, DeleteIcon, MoveIcon } from '~/components/icons/icons';
import type { MenuAction } from '~/components/menus/ActionMenuList';
import type { WorkAction } from './WorkRow';
import type { WorkActionKind } from './WorksRights';

const LOOKS = {
  duplicate: { title: 'project.duplicate', Icon: ContentCopy },
  move: { title: 'move.title', Icon: MoveIcon, id: 'project-move-button' },
  archive: { title: 'project.archive', Icon: ArchiveIcon },
  restore: { title: 'restore.title', Icon: Unarchive },
  erase: { title: 'erase.buttonTitle', Icon: DeleteIcon },
};

/** Turns an action into a button or menu entry. `run` gets the element at which a dialog should open. */
export function toMenuAction(
  { kind, disabled }: WorkAction,
  run: (kind: WorkActionKind, anchor: HTMLElement) => unknown,
): MenuAction & { id?: string } {
  const { title, Icon, ...rest } = LOOKS[kind];
  return {
    ...rest,
    disabled,
    title: translate.getTranslate(title),
    icon: <Icon />,
    onClick: (event, _, menuButton) => run(kind, menuButton?.current ?? event.currentTarget),
  };
}
