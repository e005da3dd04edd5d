import { type MountedDialog, mountInBody } from '~/components/root/mountInBody';
import { FormCreationDialog } from '~/screens/forms/instances/FormCreationDialog';
import { words } from '../words';
import type { CreateInspectionRequestDialogPresenter } from './CreateInspectionRequestDialogPresenter';

export const drawCreateInspectionRequestDialog = (presenter: CreateInspectionRequestDialogPresenter): MountedDialog =>
  mountInBody(
    <FormCreationDialog presenter={presenter} title={words.text('createInspectionRequestDialog.creation')} />,
    presenter.onClose,
  );
