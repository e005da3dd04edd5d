/** The element itself, or the first that a selector names. */
export function findElement(value: HTMLElement | string | undefined): HTMLElement | undefined {
  return typeof value === 'string' ? (document.querySelector<HTMLElement>(value) ?? undefined) : value;
}
