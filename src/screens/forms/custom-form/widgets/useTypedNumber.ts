import { useState } from 'react';
import { toNumberText } from '~/kernel/text/toNumberText';
import { mayBecomeGrouped, toTypedNumberText } from '~/i18n/toTypedNumberText';

/** NaN for a text that is no number, such as "-" or "1-2". */
const toNumber = (text: string): number | undefined => (text ? Number(text) : undefined);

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
    type(text: string): number | undefined {
      const next = toTypedNumberText(text);
      setTyped({ text: mayBecomeGrouped(text) ? text : next, stored });
      return toNumber(next);
    },
    /** The user has left the field, and sees which number his commas have made. If they make none, he may come back to correct them. */
    leave: () =>
      setTyped((latest) => {
        const next = toTypedNumberText(latest.text);
        return Number.isNaN(toNumber(next)) ? latest : { ...latest, text: next };
      }),
  };
}
