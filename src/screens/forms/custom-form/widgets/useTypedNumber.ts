import { useState } from 'react';

/** An input of the type "number" drops the comma in many browsers, and "12,5" would become 125. */
const toNumberText = (text: string) => text.replace(',', '.').replace(/[^\d.-]/g, '');

/** Undefined for a text that is no number yet, such as a minus. */
function toNumber(text: string): number | undefined {
  const number = text ? Number(text) : NaN;
  return Number.isNaN(number) ? undefined : number;
}

/** The text of a field for a number: what the user has typed, as long as it means the value. */
export function useTypedNumber(value: string | number | undefined) {
  const [typed, setTyped] = useState('');
  const stored = toNumberText(String(value ?? ''));
  return {
    text: toNumber(typed) === toNumber(stored) ? typed : stored,
    /** Returns the number that the text means, if any. */
    type(text: string): number | undefined {
      const next = toNumberText(text);
      setTyped(next);
      return toNumber(next);
    },
  };
}
