import type { ServiceIdentifier } from 'inversify';
import { InspectionRequestDiType } from '~/entities/inspection-request/InspectionRequestDiType';
import { FormInstanceDiType } from '~/screens/forms/instances/FormInstanceDiType';
import { ObjectType } from '~/vocabulary/ObjectType';

/** The dialog that shows an item. A new one is made for each opening. */
export interface ItemDialog {
  showModal(opening: { id: string; onClose: () => void }): Promise<void>;
  onClose(): void;
  readonly isOpening: boolean;
  readonly hasChanges: boolean;
}

export const itemDialogPresenterByType: Partial<Record<ObjectType, ServiceIdentifier<ItemDialog>>> = {
  [ObjectType.FORM_INSTANCE]: FormInstanceDiType.FormInstanceDialogPresenter,
  [ObjectType.INSPECTION_REQUEST]: InspectionRequestDiType.InspectionRequestDialogPresenter,
};
