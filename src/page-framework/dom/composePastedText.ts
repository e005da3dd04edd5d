/**
 * A Mac copies the names of its files with "й" as two characters. No typed search would find what has such a name, nor would the pasted name
 * find anything.
 */
export function composePastedText(): void {
  addEventListener(
    'beforeinput',
    (event) => {
      const { inputType, data, target } = event;
      if (inputType !== 'insertFromPaste' || !data || data === data.normalize()) return;
      // A password has to stay the one that was chosen.
      if ((target as Element).matches('[type=password]')) return;
      event.preventDefault();
      // Unlike a change of the value, the user can undo it, and the field hears of it.
      document.execCommand('insertText', false, data.normalize());
    },
    true,
  );
}
