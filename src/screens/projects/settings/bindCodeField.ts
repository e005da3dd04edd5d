import type { Elements } from '~/page-framework/dom/dom';
import { CodePattern } from './CodePattern';

/** Makes the token in the pattern field behave as a single character, and inserts it when the user starts a pattern. */
export function bindCodeField(field: Elements): void {
  const input = field[0] as HTMLInputElement;
  const leaveToken = (isBackwards: boolean) => {
    const { value, selectionStart, selectionEnd } = input;
    if (selectionStart === null || selectionStart !== selectionEnd) return;
    const caret = CodePattern.stepOverToken(value, selectionStart, isBackwards);
    input.setSelectionRange(caret, caret);
  };
  field.on('keyup', ({ key }) => {
    if (key === 'ArrowLeft' || key === 'ArrowRight') leaveToken(key === 'ArrowLeft');
  });
  field.on('click', () => {
    if (input.value || input.readOnly) return leaveToken(false);
    input.value = CodePattern.getToken();
    input.dispatchEvent(new Event('input', { bubbles: true }));
  });
}
