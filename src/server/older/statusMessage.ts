import { translate } from '~/i18n/translate';

/** A text or the text of a key, followed by the status that it came with. */
export function statusMessage(status: number | string | null | undefined, text: string): string {
  const translated = translate.getTranslate(text);
  return status === null || status === undefined ? translated : `${translated} (${status})`;
}
