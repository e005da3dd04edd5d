import { translateText } from '../ports/translateText';

/** Replaces markers such as "{{confirm.yes}}" with their translations. A marker without one is left as it is. */
export function translateMarkers(text: string, translate: (key: string) => string = translateText): string {
  return text.replace(/{{([^{}]+)}}/g, (marker, key: string) => {
    const translated = translate(key);
    return translated === key ? marker : translated;
  });
}
