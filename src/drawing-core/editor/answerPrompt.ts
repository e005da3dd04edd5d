import type { PromptRequest } from './FenpointPromptEventSender';

/** The time for a phone's keyboard to close, and for the view to regain its size. */
export const KEYBOARD_MS = 600;

/** Gives the user's text to the tool that has asked for it. An empty one adds nothing to the drawing. */
export function answerPrompt(request: PromptRequest, text: string): void {
  const isAccepted = Boolean(text.trim());
  // Stored before the delay, so that a tool that is deselected meanwhile keeps the text.
  if (isAccepted) Object.assign(request.data, { text });
  setTimeout(() => request.apply(isAccepted), KEYBOARD_MS);
}
