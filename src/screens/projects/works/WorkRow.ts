import { makeObservable, observable, observableStruct } from 'mobx';
import type { WorkActionKind } from './WorksRights';

export interface WorkAction {
  kind: WorkActionKind;
  disabled: boolean;
}

/** A row of the works list. It outlives reloads, so that only what has changed is drawn again. */
export class WorkRow {
  name = '';
  actions: readonly WorkAction[] = [];
  isRemoved = false;
  isArchived = false;
  canSelect = false;
  isSelected = false;
  opened = 0;
  completed = 0;
  verified = 0;
  hasDocuments = false;
  isExtraInfoLoaded = false;

  constructor(readonly id: string) {
    makeObservable(this, {
      name: observable,
      actions: observableStruct,
      isRemoved: observable,
      isArchived: observable,
      canSelect: observable,
      isSelected: observable,
      opened: observable,
      completed: observable,
      verified: observable,
      hasDocuments: observable,
      isExtraInfoLoaded: observable,
    });
  }
}
