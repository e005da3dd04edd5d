import { ContainerModule } from 'inversify';
import { DiContainer } from '~/kernel/injection/DiContainer';
import { AddFormInstanceDialogPresenter } from './AddFormInstanceDialogPresenter';
import { FormInstanceDialogPresenter } from './FormInstanceDialogPresenter';
import { FormInstanceDiType } from './FormInstanceDiType';

/** Other screens, such as the views, take the dialogs from the container, since the form itself may draw such a screen. */
export const formInstanceModule = new ContainerModule(({ bind }) => {
  bind(FormInstanceDiType.FormInstanceDialogPresenter)
    .toDynamicValue(() => new FormInstanceDialogPresenter())
    .inTransientScope();
  bind(FormInstanceDiType.AddFormInstanceDialogPresenter)
    .toDynamicValue(() => new AddFormInstanceDialogPresenter())
    .inTransientScope();
});

export const FormInstanceDialogs = {
  install: (): void => DiContainer.load(formInstanceModule),
};
