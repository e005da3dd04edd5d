// Heights of the dialog with a search field, px.
export const DIALOG_WITH_SEARCH_TITLE_HEIGHT = 72;
export const DIALOG_WITH_SEARCH_TITLE_HEIGHT_MOBILE = 64;
export const DIALOG_WITH_SEARCH_DIALOG_HEIGHT = 400;
