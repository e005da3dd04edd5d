/** Why a question was refused, when the user has said no; leaving the page is another reason. */
export const CANCEL_BUTTON_CLICKED_REASON = 'cancel button clicked';
