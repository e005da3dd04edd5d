import type { Elements } from '~/page-framework/dom/dom';

const MAX_LENGTH = 15;
/** Address books also copy marks that nobody sees, for the direction of the text. */
const SEPARATORS = /[\s().\p{Pd}\p{Cf}]+/gu;

const isAccepted = (value: string) => value.length <= MAX_LENGTH && (value === '+' || !Number.isNaN(Number(value)));

/**
 * Rejects any edit after which the field would not contain a number or a single "+". The separators of a stored or
 * pasted number go at the first edit.
 */
export function PhoneNumber(inputs: Elements): void {
  inputs.each((_, element) => {
    const input = element as HTMLInputElement;
    let good = input.value;
    input.addEventListener('beforeinput', () => (good = input.value));
    // Captured, so that whoever listens to the field reads the corrected value.
    input.addEventListener('input', () => correct(input, good), { capture: true });
  });
}

function correct(input: HTMLInputElement, good: string): void {
  if (isAccepted(input.value)) return;
  const beforeCaret = input.value.slice(0, input.selectionStart ?? undefined);
  const bare = input.value.replace(SEPARATORS, '');
  input.value = isAccepted(bare) ? bare : good;
  const caret = isAccepted(bare) ? beforeCaret.replace(SEPARATORS, '').length : beforeCaret.length - 1;
  input.setSelectionRange(caret, caret);
}
