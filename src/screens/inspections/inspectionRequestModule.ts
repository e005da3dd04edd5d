import { ContainerModule } from 'inversify';
import { DiContainer } from '~/kernel/injection/DiContainer';
import { InspectionRequestDiType } from '~/entities/inspection-request/InspectionRequestDiType';
import { CreateInspectionRequestDialogPresenter } from './create/CreateInspectionRequestDialogPresenter';

/** Other screens, such as the views, take the dialogs from the container. */
const dialogs = new ContainerModule(({ bind }) => {
  bind(InspectionRequestDiType.CreateInspectionRequestDialogPresenter)
    .toDynamicValue(() => new CreateInspectionRequestDialogPresenter())
    .inTransientScope();
});

export const InspectionRequestDialogs = {
  install: (): void => DiContainer.load(dialogs),
};
