/**
 * Runs `callback` when the press that has taken the focus from a field has become a click. A message that came or went before would
 * move the button from under the finger.
 */
export function afterPress(callback: () => void): void {
  const runLater = () => void setTimeout(callback);
  if (!document.querySelector(':active')) return runLater();
  const end = new AbortController();
  for (const type of ['mouseup', 'dragend', 'contextmenu']) {
    window.addEventListener(
      type,
      () => {
        end.abort();
        runLater();
      },
      { capture: true, signal: end.signal },
    );
  }
}
