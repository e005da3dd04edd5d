import { asTyped } from '~/kernel/text/asTyped';

/** The browser needs a minute to insert a text of some thousand lines by a command. Nobody searches for so much. */
const LONGEST_NAME = 1000;

/**
 * Between the cells of a spreadsheet, and within the lines of a PDF file. Lists show one blank. A tab between two
 * numbers stays, or a field for one number would take both as one.
 */
const WIDE_GAPS = /[\t ]{2,}|(?<!\d)\t|\t(?!\d)/g;

/** Texts of several lines keep their columns. Spreadsheets end each copied row with a line break. */
const toPasted = (text: string, target: Element): string =>
  target.matches('input') || !text.trimEnd().includes('\n') ? asTyped(text).replace(WIDE_GAPS, ' ') : asTyped(text);

/** Pastes names as they would be typed, so that a typed search finds them. */
export function composePastedText(): void {
  addEventListener(
    'beforeinput',
    (event) => {
      const { inputType, data, target } = event;
      if (inputType !== 'insertFromPaste' || !data || data.length > LONGEST_NAME) return;
      const pasted = toPasted(data, target as Element);
      // A password has to stay the one that was chosen.
      if (pasted === data || (target as Element).matches('[type=password]')) return;
      event.preventDefault();
      // Unlike a change of the value, the user can undo it, and the field hears of it.
      document.execCommand('insertText', false, pasted);
    },
    true,
  );
}
