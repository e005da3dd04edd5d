import { type MountedDialog, mountInBody } from '~/components/root/mountInBody';
import { CheckboardCellDialog } from './CheckboardCellDialog';
import type { CheckboardCellPresenter } from './CheckboardCellPresenter';

export const drawCellDialog = (presenter: CheckboardCellPresenter): MountedDialog =>
  mountInBody(<CheckboardCellDialog presenter={presenter} />, presenter.onClose);
