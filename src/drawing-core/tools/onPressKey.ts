/** Calls `press` for Enter or Space inside an element whose buttons are plain `div`s. */
export function onPressKey(element: HTMLElement, press: (event: KeyboardEvent) => void): void {
  element.addEventListener('keydown', (event) => {
    if (event.key !== 'Enter' && event.key !== ' ') return;
    event.preventDefault();
    press(event);
  });
}
