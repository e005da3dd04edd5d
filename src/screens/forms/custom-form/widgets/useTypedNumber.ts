import { useState } from 'react';

/** An input of the type "number" drops the comma in many browsers, and "12,5" would become 125. */
const toNumberText = (text: string) => text.replace(',', '.').replace(/[^\d.-]/g, '');

/** A text that is no number stays one, such as "1-2": the form then refuses it. */
function toNumber(text: string): number | string | undefined {
  if (!text) return undefined;
  const number = Number(text);
  return Number.isNaN(number) ? text : number;
}

/** The text of a field for a number: what the user has typed, as long as it means the value. */
export function useTypedNumber(value: string | number | undefined) {
  const [typed, setTyped] = useState('');
  // The renderer writes numbers in the user's language: "12,5".
  const stored = toNumberText(String(value ?? ''));
  return {
    text: toNumber(typed) === toNumber(stored) ? typed : stored,
    /** Returns the number that the text means, if any. */
    type(text: string): number | string | undefined {
      const next = toNumberText(text);
      setTyped(next);
      return toNumber(next);
    },
  };
}
