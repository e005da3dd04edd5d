import styles from './dialog.css?inline';
import { make } from './make';

export interface Question {
  message: string;
  title: string;
  buttons: readonly string[];
  /** Adds a text field with this initial value. */
  text?: string;
}

/** Draws one of the phone's own dialogs. Resolves with the number of the tapped button, from 1, or with 0. */
export function askInDialog({ message, title, buttons, text }: Question): Promise<{ button: number; text: string }> {
  return new Promise((resolve) => {
    const input = make('input', { value: text ?? '', ariaLabel: message });
    const dialog = make('dialog', { ariaLabel: title, className: 'phone-dialog' });
    dialog.append(make('style', {}, styles), make('h3', {}, title), make('p', {}, message));
    const answer = (button: number) => {
      dialog.remove();
      resolve({ button, text: input.value });
    };
    if (text !== undefined) dialog.append(input);
    const choices = buttons.map((label, index) => make('button', { onclick: () => answer(index + 1) }, label));
    dialog.append(make('footer', {}, ...choices));
    dialog.oncancel = () => answer(0);
    document.body.append(dialog);
    dialog.showModal();
  });
}
