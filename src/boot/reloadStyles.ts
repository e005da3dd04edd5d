const RELOAD_AFTER_MS = 3000;

/**
 * Repeats failed downloads of stylesheets. When a screen's code is imported again after a lost connection, its styles
 * are not: Vite remembers that it has asked for them.
 */
export function reloadStyles(): void {
  const retry = ({ target }: Event) => {
    if (!(target instanceof HTMLLinkElement) || target.rel !== 'stylesheet') return;
    setTimeout(() => target.replaceWith(target.cloneNode()), RELOAD_AFTER_MS);
  };
  // The event of an element doesn't bubble, but it can be captured.
  document.addEventListener('error', retry, true);
}
