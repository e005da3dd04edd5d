import { type MountedDialog, mountInBody } from '~/components/root/mountInBody';
import { InspectionRequestDialog } from './InspectionRequestDialog';
import type { InspectionRequestDialogPresenter } from './InspectionRequestDialogPresenter';

export const drawInspectionRequestDialog = (presenter: InspectionRequestDialogPresenter): MountedDialog =>
  mountInBody(<InspectionRequestDialog presenter={presenter} />, presenter.onClose);
