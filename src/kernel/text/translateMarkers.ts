import { translateText } from '../ports/translateText';

/** Puts texts in place of markers such as "{{confirm.yes}}". One without a text stays. */
export function translateMarkers(text: string, translate: (key: string) => string = translateText): string {
  return text.replace(/{{([^{}]+)}}/g, (marker, key: string) => {
    const translated = translate(key);
    return translated === key ? marker : translated;
  });
}
