import { type ChangeEvent, type RefObject, useEffect, useRef, useState } from 'react';
import { applyMask } from './applyMask';
import { DateText, type DateValue } from './DateText';

export interface TypedDate {
  text: string;
  inputRef: RefObject<HTMLInputElement | null>;
  /** Takes an edit of the input through the mask. Gives the new text; none when the mask has refused the edit. */
  type: (event: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) => string | undefined;
  /** Drops what was typed. */
  showValue: () => void;
}

/** The text of a date field: what was typed, until the owner has another date. */
export function useTypedDate(value: DateValue, pattern = DateText.FORMAT, mask = DateText.MASK): TypedDate {
  const inputRef = useRef<HTMLInputElement>(null);
  const [typed, setTyped] = useState<string>();
  const stored = DateText.write(value, pattern);
  const text = typed ?? stored;

  useEffect(() => {
    // An owner may drop its date when it hears of a half-typed one: the typing goes on.
    if (stored || document.activeElement !== inputRef.current) setTyped(undefined);
  }, [stored]);

  return {
    text,
    inputRef,
    showValue: () => setTyped(undefined),
    type({ target }) {
      const masked = applyMask(target.value, target.selectionStart ?? target.value.length, mask);
      // Set here, or the caret would jump to the end when React sets it.
      target.value = masked.text;
      target.setSelectionRange(masked.caret, masked.caret);
      if (masked.text === text) return undefined;
      setTyped(masked.text);
      return masked.text;
    },
  };
}
