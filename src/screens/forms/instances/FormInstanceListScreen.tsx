import Add from '@mui/icons-material/Add';
import IconButton from '@mui/material/IconButton';
import { observer } from 'mobx-react-lite';
import { useTexts } from '~/i18n/useTexts';
import { FormInstanceListItem } from './FormInstanceListItem';
import type { FormInstanceListPresenter } from './FormInstanceListPresenter';
import { FormList } from './FormList';
import { OpeningBar } from './OpeningBar';
import { words } from './words';

const AddButton = observer(({ presenter }: { presenter: FormInstanceListPresenter }) => {
  const text = useTexts();
  return (
    <IconButton
      aria-label={text('common:common.add')}
      data-ui-test="addFormInstance"
      disabled={!presenter.canCreate}
      onClick={presenter.onClickAdd}
    >
      <Add />
    </IconButton>
  );
});

export const FormInstanceListScreen = ({ presenter }: { presenter: FormInstanceListPresenter }) => (
  <>
    <OpeningBar presenter={presenter} />
    <FormList
      list={presenter.formInstances}
      emptyText={words.text('forms.noInstances')}
      action={<AddButton presenter={presenter} />}
      renderItem={(instance) => (
        <FormInstanceListItem
          key={instance.id}
          formInstance={instance}
          description={presenter.describe(instance)}
          onClick={presenter.onClickFormInstanceCard}
          onRemove={presenter.onRemove}
        />
      )}
    />
  </>
);
