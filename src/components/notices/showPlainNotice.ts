const SHOWN_MS = 6000;

const asText = (markup: string) =>
  new DOMParser().parseFromString(markup.replaceAll(/<br\s*\/?>/gi, ' '), 'text/html').body.textContent ?? '';

/** Shows a notice without any library. */
export function showPlainNotice(markup: string, shownMs = SHOWN_MS): void {
  const notice = document.createElement('div');
  notice.className = 'kv-plain-notice';
  notice.role = 'alert';
  notice.textContent = asText(markup);
  document.body.append(notice);
  setTimeout(() => notice.remove(), shownMs);
}
