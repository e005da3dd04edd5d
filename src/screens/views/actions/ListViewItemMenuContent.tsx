import { useTexts } from '~/i18n/useTexts';
import { DeleteIcon, FileIcon } from '~/components/icons/icons';
import { ActionMenuList } from '~/components/menus/ActionMenuList';

interface Props {
  canDelete: boolean;
  handleGenerate: () => void;
  handleDelete: () => void;
}

/** What can be done with one item of a view, or with all selected ones. */
export function ListViewItemMenuContent({ canDelete, handleGenerate, handleDelete }: Props) {
  const text = useTexts();
  return (
    <ActionMenuList
      actions={[
        {
          title: text('common:common.generateDocument'),
          icon: <FileIcon />,
          uiTestId: 'reportButton',
          onClick: handleGenerate,
        },
        {
          title: text('common:common.delete'),
          icon: <DeleteIcon />,
          color: 'error.500',
          disabled: !canDelete,
          uiTestId: 'deleteButton',
          onClick: handleDelete,
        },
      ]}
    />
  );
}
