import { type ChangeEvent, type RefObject, useEffect, useRef, useState } from 'react';
import { applyMask } from './applyMask';
import { DateText, type DateValue } from './DateText';

export interface TypedDate {
  text: string;
  inputRef: RefObject<HTMLInputElement | null>;
  /** Applies the mask to an edit. Returns the new text, or undefined if the text did not change. */
  type: (event: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) => string | undefined;
  /** Discards the typed text and shows `value` again. */
  showValue: () => void;
}

/** The text of a date field: what the user has typed, until `value` changes. */
export function useTypedDate(value: DateValue, pattern = DateText.FORMAT, mask = DateText.MASK): TypedDate {
  const inputRef = useRef<HTMLInputElement>(null);
  const [typed, setTyped] = useState<string>();
  const stored = DateText.write(value, pattern);
  const text = typed ?? stored;

  useEffect(() => {
    // The parent may clear `value` in response to a half-typed date. That must not erase the text being typed.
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
