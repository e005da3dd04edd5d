import Add from '@mui/icons-material/Add';
import IconButton from '@mui/material/IconButton';
import ListItemButton from '@mui/material/ListItemButton';
import { observer } from 'mobx-react-lite';
import { useTexts } from '~/i18n/useTexts';
import { TwoLines } from '~/components/lists/items/TwoLines';
import { FORM_INSTANCE_ROW_HEIGHT_PX } from '../instances/FormInstanceListItem';
import { FormList } from '../instances/FormList';
import { AddChecklistInstanceDialog } from './AddChecklistInstanceDialog';
import type { ChecklistInstanceListPresenter } from './ChecklistInstanceListPresenter';
import { EditChecklistInstanceDialog } from './EditChecklistInstanceDialog';
import { words } from './words';

interface Props {
  presenter: ChecklistInstanceListPresenter;
}

const AddButton = observer(({ presenter }: Props) => {
  const text = useTexts();
  return (
    <IconButton
      aria-label={text('common:common.add')}
      data-ui-test="addChecklist"
      disabled={!presenter.checklistCreationForm}
      onClick={() => presenter.setAddOpen(true)}
    >
      <Add />
    </IconButton>
  );
});

export const ChecklistInstanceListScreen = ({ presenter }: Props) => (
  <>
    <FormList
      list={presenter.formInstances}
      emptyText={words.text('noInstances')}
      action={<AddButton presenter={presenter} />}
      renderItem={(checklist) => (
        <ListItemButton
          key={checklist.id}
          data-ui-test="checklist"
          onClick={() => presenter.setCurrentChecklistInstance(checklist.id)}
          sx={{ minHeight: FORM_INSTANCE_ROW_HEIGHT_PX }}
        >
          <TwoLines title={checklist.title} description={presenter.describe(checklist)} />
        </ListItemButton>
      )}
    />
    <AddChecklistInstanceDialog presenter={presenter} />
    <EditChecklistInstanceDialog presenter={presenter} />
  </>
);
