import { notify } from '~/kernel/ports/notify';
import { translateText } from '~/kernel/ports/translateText';

const PASTED = ['insertFromPaste', 'insertFromDrop'];

/** A browser drops the end of a pasted text that is too long for its field, without a word. */
export function tellOfCutText(): void {
  addEventListener(
    'beforeinput',
    ({ target, inputType, data }) => {
      const isField = target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement;
      if (!isField || target.maxLength < 0 || !data || !PASTED.includes(inputType)) return;
      const { value, selectionStart, selectionEnd, maxLength } = target;
      const kept = value.length - ((selectionEnd ?? 0) - (selectionStart ?? 0));
      const added = data.trimEnd().replaceAll('\r\n', '\n').length;
      if (kept + added > maxLength) notify('warning', translateText('system.textCut', maxLength));
    },
    true,
  );
}
