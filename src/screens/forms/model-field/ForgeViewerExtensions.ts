/** What the app adds to the model viewer, by the names under which the viewer loads it. */
export const ForgeViewerExtensions = {
  CUSTOM_TOOLBAR: 'CustomToolbarExtension',
  SELECT_OBJECT: 'SelectObjectExtension',
} as const;
