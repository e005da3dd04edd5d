import ListItemButton from '@mui/material/ListItemButton';
import { memo } from 'react';
import { useTexts } from '~/i18n/useTexts';
import { logFailure } from '~/server/rest/failures/logFailure';
import type { FormInstance } from '~/entities/form-instance/FormInstance';
import { confirmDelete } from '~/components/dialogs/confirm/confirmDelete';
import { DeleteIcon } from '~/components/icons/icons';
import { CardWithContextMenu } from '~/components/lists/items/CardWithContextMenu';
import { TwoLines } from '~/components/lists/items/TwoLines';
import { ActionMenuList } from '~/components/menus/ActionMenuList';

interface Props {
  formInstance: FormInstance;
  /** Stands below the title. */
  description: string;
  onClick: (id: string) => void;
  /** Rejects if the server refuses. */
  onRemove: (id: string) => Promise<void>;
}

export const FORM_INSTANCE_ROW_HEIGHT_PX = 74;

function mayDelete(formInstance: FormInstance): boolean {
  try {
    return Boolean(formInstance.canDelete());
  } catch (failure) {
    logFailure('the hook "canDelete" has failed', failure);
    return false;
  }
}

/** Drawn when the menu opens: only then is the form's hook asked. */
function Menu({ formInstance, description, onRemove }: Omit<Props, 'onClick'>) {
  const text = useTexts();
  // Each round of the same place has the same title.
  const message = [formInstance.title, description].filter(Boolean).join(', ');
  const action = {
    title: text('common:common.delete'),
    icon: <DeleteIcon />,
    color: 'error.main',
    uiTestId: 'deleteButton',
    disabled: !mayDelete(formInstance),
    onClick: () => confirmDelete(() => onRemove(formInstance.id), { message }),
  };
  return <ActionMenuList actions={[action]} />;
}

export const FormInstanceListItem = memo(({ formInstance, description, onClick, onRemove }: Props) => (
  <CardWithContextMenu menuItems={<Menu formInstance={formInstance} description={description} onRemove={onRemove} />}>
    <ListItemButton
      data-ui-test="formInstance"
      onClick={() => onClick(formInstance.id)}
      sx={{ minHeight: FORM_INSTANCE_ROW_HEIGHT_PX }}
    >
      <TwoLines title={formInstance.title} description={description} />
    </ListItemButton>
  </CardWithContextMenu>
));
