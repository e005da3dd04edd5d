export interface ParsedSearch {
  originalValue: string;
  parsedValue: Record<string, string>;
}

const tidy = (piece: string) =>
  piece
    .trim()
    .replace(/[,.;!?]$/, '')
    .trim();

/**
 * Parses a search text with keyed parts: "Tower B name: Block 5" with the key "name" becomes
 * {textKey: "tower b", name: "block 5"}. The keys are the property names of `keys`. `keys.defaultKey` replaces
 * "textKey", but only if the text has at least one keyed part.
 */
export function SearchValueParser(text: string, keys: Readonly<Record<string, string>>, separator = ':'): ParsedSearch {
  const lower = text.toLowerCase();
  const labels = Object.keys(keys).map((key) => ({ key, label: key + separator }));
  const places = labels.map(({ label }) => lower.indexOf(label)).filter((place) => place >= 0);
  if (!places.length) return { originalValue: text, parsedValue: { textKey: lower } };

  const borders = [...new Set([0, ...places, lower.length])].sort((a, b) => a - b);
  const parsedValue: Record<string, string> = {};
  for (let index = 1; index < borders.length; index++) {
    const piece = tidy(lower.slice(borders[index - 1], borders[index]));
    const owner = labels.find(({ label }) => piece.includes(label));
    if (owner) parsedValue[owner.key] = piece.slice(owner.label.length).trim();
    else parsedValue[keys.defaultKey ?? 'textKey'] = piece;
  }
  return { originalValue: text, parsedValue };
}
