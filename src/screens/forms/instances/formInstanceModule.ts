import { ContainerModule } from 'inversify';
import { DiContainer } from '~/kernel/injection/DiContainer';
import { AddFormInstanceDialogPresenter } from './AddFormInstanceDialogPresenter';
import { FormInstanceDialogPresenter } from './FormInstanceDialogPresenter';
import { FormInstanceDiType } from './FormInstanceDiType';

/** Screens such as the views take the dialogs from the container, since a form may draw such a screen itself. */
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
