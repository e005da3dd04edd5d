import { observer } from 'mobx-react-lite';
import { useCloseWithPage } from '~/components/root/useCloseWithPage';
import { words } from '../session/words';
import type { AddFormInstanceDialogPresenter } from './AddFormInstanceDialogPresenter';
import { BaseFormInstanceCreationDialog } from './BaseFormInstanceCreationDialog';

const NO_DATA = {};

export const AddFormInstanceDialog = observer(({ presenter }: { presenter: AddFormInstanceDialogPresenter }) => {
  const { isOpen, isShowSaveButton, isSaving, form, createdFormInstance } = presenter;
  useCloseWithPage(isOpen, presenter.onClose);
  return (
    <BaseFormInstanceCreationDialog
      isOpen={isOpen}
      isShowSaveButton={isShowSaveButton}
      isSaving={isSaving}
      title={form?.title || words.text('formInstance.create')}
      form={form}
      formData={createdFormInstance?.data ?? NO_DATA}
      onSave={() => void presenter.onClickCreate()}
      onClose={presenter.onClose}
      onChange={presenter.onChangeFormData}
      setIsShowSaveButton={presenter.setIsShowSaveButton}
    />
  );
});
