import { type MountedDialog, mountInBody } from '~/components/root/mountInBody';
import { AddFormInstanceDialog } from './AddFormInstanceDialog';
import type { AddFormInstanceDialogPresenter } from './AddFormInstanceDialogPresenter';
import { FormInstanceDialog } from './FormInstanceDialog';
import type { FormInstanceDialogPresenter } from './FormInstanceDialogPresenter';

export const drawFormInstanceDialog = (presenter: FormInstanceDialogPresenter): MountedDialog =>
  mountInBody(<FormInstanceDialog presenter={presenter} />, presenter.onClose);

export const drawAddFormInstanceDialog = (presenter: AddFormInstanceDialogPresenter): MountedDialog =>
  mountInBody(<AddFormInstanceDialog presenter={presenter} />, presenter.onClose);
