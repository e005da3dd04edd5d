import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { useTexts } from '~/i18n/useTexts';
import type { DialogTab } from '~/components/dialogs/parts/DialogTab';
import { DialogWithTabs } from '~/components/dialogs/DialogWithTabs';
import { getScreenType } from '~/components/root/getScreenType';
import { FormInstanceMainTab } from '../instances/FormInstanceMainTab';
import type { ChecklistInstanceListPresenter } from './ChecklistInstanceListPresenter';

const saveNothing = () => {};

/** The checklist that the user fills in. It has no save button: each answer is saved at once. */
export const EditChecklistInstanceDialog = observer(({ presenter }: { presenter: ChecklistInstanceListPresenter }) => {
  const text = useTexts();
  const screen = getScreenType();
  const { isEditOpen, session, currentChecklistInstance, closeChecklist } = presenter;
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
        onChange={presenter.updateChecklistInstance}
        onSubmit={saveNothing}
        onClose={closeChecklist}
      />
    ),
  };
  return (
    <DialogWithTabs
      {...screen}
      open={isEditOpen}
      label={currentChecklistInstance.title}
      tabs={[tab]}
      onClose={closeChecklist}
      fullScreen={!screen.isDesktopScreen}
      disableEnforceFocus
    />
  );
});
