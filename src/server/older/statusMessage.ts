import { translate } from '~/i18n/translate';

/** Translates a key or text, and appends the HTTP status in parentheses. */
export function statusMessage(status: number | string | null | undefined, text: string): string {
  const translated = translate.getTranslate(text);
  return status === null || status === undefined ? translated : `${translated} (${status})`;
}
