/** The address argument for popups without a `key` option. The page under such a popup is always dimmed. */
export const DEFAULT_POPUP_KEY = 'modal-page';
