/** A color as sheets and settings give it: [r, g, b], [r, g, b, a], a number, or a text. */
export type ColorValue = string | number | readonly number[];

/** Converts a color to a CSS string. An alpha above 1 is read as 0 to 255. */
export function colorToStr(value: ColorValue): string {
  if (typeof value === 'number') return value ? `#${value.toString(16).padStart(6, '0')}` : '#000';
  if (typeof value === 'string') return value;
  if (value.length === 3) return `rgb(${value.join(',')})`;
  const [red, green, blue, alpha = 1] = value;
  return `rgba(${red},${green},${blue},${alpha > 1 ? alpha / 255 : alpha})`;
}
