import { useTexts } from '~/i18n/useTexts';
import { openWindow } from '~/kernel/device/outside/openWindow';
import { DeleteIcon, SaveIcon } from '../icons/icons';
import { ActionMenuList } from '../menus/ActionMenuList';
import { AdaptiveMenu } from '../menus/AdaptiveMenu';

interface Props {
  isOpen: boolean;
  onClose: () => void;
  url: string;
  /** Without it, deleting is disabled. */
  onDelete?: () => void;
}

/** What a long press on a tile offers. */
export function FileActionDrawerMenu({ isOpen, onClose, url, onDelete }: Props) {
  const t = useTexts();
  const actions = [
    {
      title: t('common:common.download'),
      icon: <SaveIcon />,
      onClick: () => openWindow(url),
    },
    {
      title: t('common:common.delete'),
      icon: <DeleteIcon />,
      color: 'error.main',
      disabled: !onDelete,
      onClick: onDelete,
    },
    { title: t('common:common.cancel') },
  ];
  return (
    <AdaptiveMenu variant="drawer" isOpen={isOpen} onClose={onClose} label={t('common:common.actions')}>
      <ActionMenuList actions={actions} onClickActionMenuItem={onClose} />
    </AdaptiveMenu>
  );
}
