/** The rejection reason when the user declines a `ConfirmDialog`. Leaving the page rejects with another reason. */
export const CANCEL_BUTTON_CLICKED_REASON = 'cancel button clicked';
