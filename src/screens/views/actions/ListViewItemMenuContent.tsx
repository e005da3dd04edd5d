import { useTexts } from '~/i18n/useTexts';
import { DeleteIcon, FileIcon } from '~/components/icons/icons';
import { ActionMenuList } from '~/components/menus/ActionMenuList';

interface Props {
  canDelete: boolean;
  /** Left out where no document can be made. */
  handleGenerate?: () => void;
  handleDelete: () => void;
}

/** What can be done with one item of a view, or with all selected ones. */
export function ListViewItemMenuContent({ canDelete, handleGenerate, handleDelete }: Props) {
  const text = useTexts();
  const generate = {
    title: text('common:common.generateDocument'),
    icon: <FileIcon />,
    uiTestId: 'reportButton',
    onClick: handleGenerate,
  };
  const remove = {
    title: text('common:common.delete'),
    icon: <DeleteIcon />,
    color: 'error.500',
    disabled: !canDelete,
    uiTestId: 'deleteButton',
    onClick: handleDelete,
  };
  return <ActionMenuList actions={handleGenerate ? [generate, remove] : [remove]} />;
}
