import { asTyped } from '~/kernel/text/asTyped';

/** The browser needs a minute to insert a text of some thousand lines by a command. Nobody searches for so much. */
const LONGEST_NAME = 1000;

/** Pastes names as they would be typed. No typed search would find them otherwise, nor would the pasted name find anything. */
export function composePastedText(): void {
  addEventListener(
    'beforeinput',
    (event) => {
      const { inputType, data, target } = event;
      if (inputType !== 'insertFromPaste' || !data || data.length > LONGEST_NAME || data === asTyped(data)) return;
      // A password has to stay the one that was chosen.
      if ((target as Element).matches('[type=password]')) return;
      event.preventDefault();
      // Unlike a change of the value, the user can undo it, and the field hears of it.
      document.execCommand('insertText', false, asTyped(data));
    },
    true,
  );
}
