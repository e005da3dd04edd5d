import { observer } from 'mobx-react-lite';
import { useEffect, useRef, useState } from 'react';
import { useTexts } from '~/i18n/useTexts';
import { useGuardedClose } from '~/components/dialogs/confirm/useGuardedClose';
import { DialogWithActions } from '~/components/dialogs/DialogWithActions';
import { getScreenType } from '~/components/root/getScreenType';
import { CustomForm, type CustomFormHandle } from '../custom-form/CustomForm';
import { AddChecklistInstanceDialogMobile } from './AddChecklistInstanceDialogMobile';
import type { ChecklistInstanceListPresenter } from './ChecklistInstanceListPresenter';
import { words } from './words';

interface Props {
  presenter: ChecklistInstanceListPresenter;
}

const WIDTH_PX = 444;

/** Made anew at each opening, so that nothing of the former entry is left. */
const OpenDialog = observer(({ presenter }: Props) => {
  const text = useTexts();
  const form = useRef<CustomFormHandle>(null);
  // The other frame would draw the form anew, and close what is open in it: people turn their tablets.
  const [isWideScreen] = useState(() => getScreenType().isWideScreen);
  const { isAddOpen, isCreating, newForm, newData } = presenter;
  const isEmpty = !presenter.hasNewData;
  const title = words.text('checklist.create');
  const close = useGuardedClose({
    get isOpen() {
      return presenter.isAddOpen;
    },
    get isButtonLoading() {
      return presenter.isCreating;
    },
    hasChanges: presenter.hasNewEntries,
    onClose: () => presenter.setAddOpen(false),
  });
  useEffect(() => (isAddOpen ? presenter.keepNewData() : undefined), [isAddOpen, presenter]);
  const submit = () => form.current?.submit();
  const fields = (
    <CustomForm
      formId={newForm?.id}
      formSchema={newForm}
      formData={newData}
      formRef={form}
      onChange={presenter.changeNewData}
      onSubmit={(entered) => void presenter.createChecklistInstance(entered)}
    />
  );

  if (!isWideScreen) {
    return (
      <AddChecklistInstanceDialogMobile
        isOpen={isAddOpen}
        modalTitle={title}
        hideOkButton={isEmpty}
        isLoading={isCreating}
        onClose={close}
        onSubmit={submit}
      >
        {fields}
      </AddChecklistInstanceDialogMobile>
    );
  }
  return (
    <DialogWithActions
      isOpen={isAddOpen}
      modalTitle={title}
      hideCloseButton
      onClose={close}
      dialogContentProps={{ sx: { boxSizing: 'border-box', width: WIDTH_PX, maxWidth: '100%' } }}
      actions={[
        { title: text('common:common.cancel'), buttonVariant: 'outlined', uiTestId: 'cancelButton', onClick: close },
        {
          title: words.text('checklist.createButton'),
          buttonVariant: 'contained',
          color: 'primary',
          uiTestId: 'createChecklist',
          disabled: isEmpty || isCreating,
          onClick: submit,
        },
      ]}
    >
      {fields}
    </DialogWithActions>
  );
});

export const AddChecklistInstanceDialog = observer(
  ({ presenter }: Props) => presenter.newId && <OpenDialog key={presenter.newId} presenter={presenter} />,
);
