/** What the container holds for the whole app, by name. */
export const ApplicationDiType = {
  ICustomFormUIController: 'ICustomFormUIController',
  IDocumentPresenter: 'IDocumentPresenter',
  IRealmDataBase: 'IRealmDataBase',
  IQueryService: 'IQueryService',
} as const;
