/** Opens the popups that ask for no argument of their own; the page under them is always dimmed. */
export const DEFAULT_POPUP_KEY = 'modal-page';
