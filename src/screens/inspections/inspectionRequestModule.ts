import { ContainerModule } from 'inversify';
import { DiContainer } from '~/kernel/injection/DiContainer';
import { InspectionRequestDiType } from '~/entities/inspection-request/InspectionRequestDiType';
import { EditInspectionCalendarDialogPresenter } from './calendar/EditInspectionCalendarDialogPresenter';
import { CreateInspectionRequestDialogPresenter } from './create/CreateInspectionRequestDialogPresenter';
import { InspectionRequestDialogPresenter } from './edit/InspectionRequestDialogPresenter';

/** Other screens, such as the views, take the dialogs from the container. */
const dialogs = new ContainerModule(({ bind }) => {
  bind(InspectionRequestDiType.CreateInspectionRequestDialogPresenter)
    .toDynamicValue(() => new CreateInspectionRequestDialogPresenter())
    .inTransientScope();
  bind(InspectionRequestDiType.InspectionRequestDialogPresenter)
    .toDynamicValue(() => new InspectionRequestDialogPresenter())
    .inTransientScope();
  bind(InspectionRequestDiType.EditInspectionCalendarDialogPresenter)
    .toDynamicValue(() => new EditInspectionCalendarDialogPresenter())
    .inSingletonScope();
});

export const InspectionRequestDialogs = {
  install: (): void => DiContainer.load(dialogs),
};
