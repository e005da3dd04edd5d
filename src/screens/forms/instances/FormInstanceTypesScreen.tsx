import ChevronRight from '@mui/icons-material/ChevronRight';
import ListItemButton from '@mui/material/ListItemButton';
import { observer } from 'mobx-react-lite';
import { Navigation } from '~/page-framework/pages/Navigation';
import { TwoLines } from '~/components/lists/TwoLines';
import { FormList } from './FormList';
import type { FormInstanceTypesPresenter } from './FormInstanceTypesPresenter';
import { words } from './words';

export const FormInstanceTypesScreen = observer(({ presenter }: { presenter: FormInstanceTypesPresenter }) => (
  <FormList
    list={presenter.formInstanceTypes}
    emptyText={words.text('forms.noTypes')}
    renderItem={({ id, title }) => (
      <ListItemButton
        key={id}
        data-ui-test="formType"
        onClick={() => Navigation.switchPage('formInstance-instances', { 'form-id': id })}
        sx={{ gap: 1, minHeight: 56 }}
      >
        <TwoLines title={title} />
        <ChevronRight color="action" />
      </ListItemButton>
    )}
  />
));
