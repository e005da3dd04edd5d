/** How the items of a view are displayed. Also the key of the display in the dependency container. */
export const ViewType = {
  List: 'List',
  Grid: 'Grid',
  Cafm: 'Cafm',
  Tree: 'Tree',
  Document: 'Document',
} as const;

export type ViewType = (typeof ViewType)[keyof typeof ViewType];
