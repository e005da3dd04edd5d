import { useState } from 'react';
import { toNumberText } from '~/kernel/text/toNumberText';
import { mayBecomeGrouped, toTypedNumberText } from '~/i18n/toTypedNumberText';

/** NaN for a text that is no number, such as "-" or "1-2". */
const toNumber = (text: string): number | undefined => (text ? Number(text) : undefined);

type Field = HTMLInputElement | HTMLTextAreaElement;

/** If React set the text, the caret would jump to the end, and a ",2" that is typed into "15" would make 1.52. */
function showAtCaret(field: Field, text: string): void {
  const afterCaret = field.value.length - (field.selectionStart ?? field.value.length);
  const caret = Math.max(text.length - afterCaret, 0);
  field.value = text;
  field.setSelectionRange(caret, caret);
}

/** The text of a field for a number: what the user has typed, as long as it means the value or is no number yet. */
export function useTypedNumber(value: string | number | undefined) {
  // The renderer writes numbers in the user's language: "12,5".
  const stored = toNumberText(String(value ?? ''));
  const [typed, setTyped] = useState({ text: stored, stored });
  const number = toNumber(toTypedNumberText(typed.text));
  const isCurrent = Number.isNaN(number) ? typed.stored === stored : number === toNumber(stored);
  return {
    text: isCurrent ? typed.text : stored,
    /** Returns the number that the text means, if any, and NaN if it is no number. */
    type(field: Field): number | undefined {
      const text = field.value;
      const next = toTypedNumberText(text);
      const shown = mayBecomeGrouped(text) ? text : next;
      if (shown !== text) showAtCaret(field, shown);
      setTyped({ text: shown, stored });
      return toNumber(next);
    },
    /** The user has left the field, and sees which number his commas have made. If they make none, they stay. */
    leave: () =>
      setTyped((latest) => {
        const next = toTypedNumberText(latest.text);
        return Number.isNaN(toNumber(next)) ? latest : { ...latest, text: next };
      }),
  };
}
