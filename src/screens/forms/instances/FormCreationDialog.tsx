import { observer } from 'mobx-react-lite';
import { useGuardedClose } from '~/components/dialogs/confirm/useGuardedClose';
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
  const onClose = useGuardedClose(presenter);
  return (
    <BaseFormInstanceCreationDialog
      isOpen={isOpen}
      isShowSaveButton={isShowSaveButton}
      isSaving={isSaving}
      title={title}
      form={form}
      formData={item?.data ?? NO_DATA}
      onSave={() => void presenter.onClickCreate()}
      onClose={onClose}
      onChange={presenter.onChangeFormData}
      setIsShowSaveButton={presenter.setIsShowSaveButton}
    />
  );
});
