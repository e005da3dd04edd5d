const SHOWN_MS = 6000;
const CLASS = 'kv-plain-notice';

const asText = (markup: string) =>
  new DOMParser().parseFromString(markup.replaceAll(/<br\s*\/?>/gi, ' '), 'text/html').body.textContent ?? '';

export const hidePlainNotice = (): void => document.querySelector(`.${CLASS}`)?.remove();

/** Shows a notice without the component library, replacing the previous one. */
export function showPlainNotice(markup: string, shownMs = SHOWN_MS): void {
  hidePlainNotice();
  const notice = document.createElement('div');
  notice.className = CLASS;
  notice.role = 'alert';
  notice.textContent = asText(markup);
  document.body.append(notice);
  setTimeout(() => notice.remove(), shownMs);
}
