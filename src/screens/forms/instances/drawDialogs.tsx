import type { Release } from '~/kernel/base/Release';
import { mountInBody } from '~/components/root/mountInBody';
import { AddFormInstanceDialog } from './AddFormInstanceDialog';
import type { AddFormInstanceDialogPresenter } from './AddFormInstanceDialogPresenter';
import { FormInstanceDialog } from './FormInstanceDialog';
import type { FormInstanceDialogPresenter } from './FormInstanceDialogPresenter';

export const drawFormInstanceDialog = (presenter: FormInstanceDialogPresenter): Release =>
  mountInBody(<FormInstanceDialog presenter={presenter} />, presenter.onClose);

export const drawAddFormInstanceDialog = (presenter: AddFormInstanceDialogPresenter): Release =>
  mountInBody(<AddFormInstanceDialog presenter={presenter} />, presenter.onClose);
