import { observer } from 'mobx-react-lite';
import { useEffect, useRef } from 'react';
import { useTexts } from '~/i18n/useTexts';
import { useGuardedClose } from '~/components/dialogs/confirm/useGuardedClose';
import type { DialogTab } from '~/components/dialogs/parts/DialogTab';
import { DialogWithTabs } from '~/components/dialogs/DialogWithTabs';
import { getScreenType } from '~/components/root/getScreenType';
import type { CustomFormHandle } from '../custom-form/CustomForm';
import { FormInstanceMainTab } from '../instances/FormInstanceMainTab';
import type { ChecklistInstanceListPresenter } from './ChecklistInstanceListPresenter';
import { words } from './words';

const saveNothing = () => {};

/** The checklist that the user fills in. It has no save button: each answer is saved at once. */
export const EditChecklistInstanceDialog = observer(({ presenter }: { presenter: ChecklistInstanceListPresenter }) => {
  const text = useTexts();
  const screen = getScreenType();
  const { isEditOpen, session, currentChecklistInstance, closeChecklist } = presenter;
  const customForm = useRef<CustomFormHandle>(null);
  const close = useGuardedClose(
    {
      isOpen: isEditOpen,
      isButtonLoading: false,
      /** Of "10-12", only the figures before the mistake are saved. */
      get hasChanges() {
        return customForm.current?.validateTyped() === false;
      },
      onClose: closeChecklist,
    },
    words.text('checklist.confirmCloseUnfinished'),
  );
  useEffect(() => (isEditOpen ? session?.follow() : undefined), [isEditOpen, session]);
  if (!currentChecklistInstance) return null;

  const tab: DialogTab = {
    id: 'main',
    label: text('common:common.tabs.main'),
    renderElement: (
      <FormInstanceMainTab
        // A file that is being uploaded would stay for the next checklist.
        key={currentChecklistInstance.id}
        {...screen}
        title={currentChecklistInstance.title}
        formInstance={currentChecklistInstance}
        form={presenter.checklistEditForm}
        formRef={customForm}
        onChange={presenter.updateChecklistInstance}
        onSubmit={saveNothing}
        onClose={close}
      />
    ),
  };
  return (
    <DialogWithTabs
      {...screen}
      open={isEditOpen}
      label={currentChecklistInstance.title}
      tabs={[tab]}
      onClose={close}
      fullScreen={!screen.isDesktopScreen}
      disableEnforceFocus
    />
  );
});
