import { ForgeField } from './ForgeField';
import { findForgeLibrary, type ForgeLibrary } from './ForgeLibrary';
import { ForgeViewerExtensions } from './ForgeViewerExtensions';
import { makeCustomToolbarExtension } from './makeCustomToolbarExtension';
import { makeSelectObjectExtension } from './makeSelectObjectExtension';

const { CUSTOM_TOOLBAR, SELECT_OBJECT } = ForgeViewerExtensions;

export function registerForgeExtensions({ Viewing }: ForgeLibrary): void {
  Viewing.theExtensionManager.registerExtension(CUSTOM_TOOLBAR, makeCustomToolbarExtension(Viewing));
  Viewing.theExtensionManager.registerExtension(SELECT_OBJECT, makeSelectObjectExtension(Viewing));
}

/** The field needs the viewer's library with the app's extensions. */
export function loadForgeField(): typeof ForgeField {
  registerForgeExtensions(findForgeLibrary()!);
  return ForgeField;
}
