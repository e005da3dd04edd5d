/** The container makes a new dialog at each request, but one calendar dialog and one repository. */
export const InspectionRequestDiType = {
  InspectionRequestDialogPresenter: 'InspectionRequestDialogPresenter',
  EditInspectionCalendarDialogPresenter: 'EditInspectionCalendarDialogPresenter',
  CreateInspectionRequestDialogPresenter: 'CreateInspectionRequestDialogPresenter',
  InspectionRequestAggregateRepository: 'InspectionRequestAggregateRepository',
} as const;
