/** The container makes a new presenter at each request. */
export const FormInstanceDiType = {
  FormInstanceDialogPresenter: 'FormInstanceDialogPresenter',
  AddFormInstanceDialogPresenter: 'AddFormInstanceDialogPresenter',
} as const;
