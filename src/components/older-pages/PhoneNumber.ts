import type { Elements } from '~/page-framework/dom/dom';

const MAX_LENGTH = 15;
const EVENTS = 'input change keypress keydown keyup cut paste';

const isAccepted = (value: string) => value === '+' || !Number.isNaN(Number(value));

/** Rejects any edit after which the field would not contain a number or a single "+". */
export function PhoneNumber(inputs: Elements): void {
  inputs.attr('maxlength', MAX_LENGTH).each((_, element) => {
    const input = element as HTMLInputElement;
    let good = input.value;
    input.addEventListener('focus', () => (good = isAccepted(input.value) ? input.value : good));
    for (const type of EVENTS.split(' ')) {
      input.addEventListener(type, (event) => {
        if (isAccepted(input.value)) {
          good = input.value;
          return;
        }
        input.value = good;
        event.preventDefault();
        event.stopPropagation();
      });
    }
  });
}
