import { observer } from 'mobx-react-lite';
import { confirmDiscard } from '~/components/dialogs/confirm/confirmDiscard';
import { useCloseWithPage } from '~/components/root/useCloseWithPage';
import type { ScriptedItem } from '../session/ScriptedItem';
import { BaseFormInstanceCreationDialog } from './BaseFormInstanceCreationDialog';
import type { FormCreationPresenter } from './FormCreationPresenter';

interface Props {
  presenter: FormCreationPresenter<ScriptedItem, object, unknown>;
  title: string;
}

const NO_DATA = {};

export const FormCreationDialog = observer(({ presenter, title }: Props) => {
  const { isOpen, isShowSaveButton, isSaving, form, item } = presenter;
  useCloseWithPage(isOpen, presenter.onClose);
  const onEscape = async () => {
    if (!presenter.hasChanges || (await confirmDiscard())) presenter.onClose();
  };
  return (
    <BaseFormInstanceCreationDialog
      isOpen={isOpen}
      isShowSaveButton={isShowSaveButton}
      isSaving={isSaving}
      title={title}
      form={form}
      formData={item?.data ?? NO_DATA}
      onSave={() => void presenter.onClickCreate()}
      onClose={presenter.onClose}
      onEscape={() => void onEscape()}
      onChange={presenter.onChangeFormData}
      setIsShowSaveButton={presenter.setIsShowSaveButton}
    />
  );
});
