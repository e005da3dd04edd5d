import { observer } from 'mobx-react-lite';
import { words } from '../session/words';
import type { AddFormInstanceDialogPresenter } from './AddFormInstanceDialogPresenter';
import { FormCreationDialog } from './FormCreationDialog';

export const AddFormInstanceDialog = observer(({ presenter }: { presenter: AddFormInstanceDialogPresenter }) => (
  <FormCreationDialog presenter={presenter} title={presenter.form?.title || words.text('formInstance.create')} />
));
