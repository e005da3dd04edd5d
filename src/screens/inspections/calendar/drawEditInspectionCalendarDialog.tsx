import { type MountedDialog, mountInBody } from '~/components/root/mountInBody';
import { EditInspectionCalendarDialog } from './EditInspectionCalendarDialog';
import type { EditInspectionCalendarDialogPresenter } from './EditInspectionCalendarDialogPresenter';

export const drawEditInspectionCalendarDialog = (presenter: EditInspectionCalendarDialogPresenter): MountedDialog =>
  mountInBody(<EditInspectionCalendarDialog presenter={presenter} />, presenter.onClose);
