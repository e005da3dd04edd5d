/** Lets the keyboard press the buttons inside an element, which are plain elements themselves. */
export function onPressKey(element: HTMLElement, press: (event: KeyboardEvent) => void): void {
  element.addEventListener('keydown', (event) => {
    if (event.key !== 'Enter' && event.key !== ' ') return;
    event.preventDefault();
    press(event);
  });
}
