import type { ServiceIdentifier } from 'inversify';
import { InspectionRequestDiType } from '~/entities/inspection-request/InspectionRequestDiType';
import type { ViewCreation } from '~/entities/view/View';
import { FormInstanceDiType } from '~/screens/forms/instances/FormInstanceDiType';
import { ObjectType } from '~/vocabulary/ObjectType';

interface Creation {
  data: ViewCreation;
  initData: object;
  onCreate: (item: { id: string }) => void;
}

/** The dialog in which a new item is created. */
export interface AddItemDialog {
  showModal(creation: Creation): Promise<void>;
  onClose(): void;
  readonly isOpening: boolean;
  readonly isOpen: boolean;
  readonly hasChanges: boolean;
}

export const addDialogPresenterByType: Partial<Record<ObjectType, ServiceIdentifier<AddItemDialog>>> = {
  [ObjectType.FORM_INSTANCE]: FormInstanceDiType.AddFormInstanceDialogPresenter,
  [ObjectType.INSPECTION_REQUEST]: InspectionRequestDiType.CreateInspectionRequestDialogPresenter,
};
