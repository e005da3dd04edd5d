export interface Rgb {
  r: number;
  g: number;
  b: number;
  /** From 0 to 1. */
  a?: number;
}

function getHue(r: number, g: number, b: number): number {
  const most = Math.max(r, g, b);
  const spread = most - Math.min(r, g, b);
  if (!spread) return 0;
  const sectors = [(g - b) / spread, (b - r) / spread + 2, (r - g) / spread + 4];
  return Math.round((sectors[[r, g, b].indexOf(most)]! * 60 + 360) % 360);
}

const toPercent = (share: number) => Math.round(share * 100) || 0;

/** Hues are degrees; saturation, value and lightness are percent. */
export class ColorConversions {
  hsv2rgb(h: number, s: number, v: number): Rgb {
    const sector = Math.floor(h / 60);
    const part = h / 60 - sector;
    const level = (greyness: number) => Math.floor(255 * (v / 100) * (1 - (greyness * s) / 100));
    const [top, p, q, t] = [level(0), level(1), level(part), level(1 - part)];
    const [r, g, b] = [
      [top, q, p, p, t, top],
      [t, top, top, q, p, p],
      [p, p, t, top, top, q],
    ].map((channel) => channel[sector % 6]!) as [number, number, number];
    return { r, g, b };
  }

  hsl2rgb(h: number, s: number, l: number): Rgb {
    const value = l + (s * Math.min(l, 100 - l)) / 100;
    return this.hsv2rgb(h, value && 200 * (1 - l / value), value);
  }

  rgb2hsv(r: number, g: number, b: number): { h: number; s: number; v: number } {
    const [least, most] = [Math.min(r, g, b), Math.max(r, g, b)];
    return { h: getHue(r, g, b), s: toPercent((most - least) / most), v: toPercent(most / 255) };
  }

  rgb2hsl(r: number, g: number, b: number): { h: number; s: number; l: number } {
    const [least, most] = [Math.min(r, g, b) / 255, Math.max(r, g, b) / 255];
    const sum = least + most;
    return { h: getHue(r, g, b), s: toPercent((most - least) / Math.min(sum, 2 - sum)), l: toPercent(sum / 2) };
  }

  rgb2hex(r: number, g: number, b: number): string {
    return `#${[r, g, b].map((channel) => Math.trunc(channel).toString(16).padStart(2, '0')).join('')}`;
  }

  hex2rgb(text: string): Rgb | undefined {
    const digits = /^#?([\da-f]{3}|[\da-f]{6})$/i.exec(text)?.[1];
    if (!digits) return undefined;
    const value = parseInt(digits.length === 3 ? digits.replace(/./g, '$&$&') : digits, 16);
    return { r: value >> 16, g: (value >> 8) & 255, b: value & 255 };
  }

  /** Parses any CSS color that the browser accepts. */
  str2rgba(text: string): Rgb | undefined {
    const probe = document.createElement('div');
    probe.className = 'simple-css-helper';
    probe.style.backgroundColor = text.toLowerCase();
    if (!probe.style.backgroundColor) return undefined;
    document.body.append(probe);
    const found = /^rgba?\((\d+), (\d+), (\d+)(?:, ([\d.]+))?\)$/.exec(getComputedStyle(probe).backgroundColor);
    probe.remove();
    if (!found) return undefined;
    const [, r, g, b, a] = found;
    return { r: Number(r), g: Number(g), b: Number(b), ...(a && { a: Number(a) }) };
  }

  str2hex(text: string): string | undefined {
    const color = this.str2rgba(text);
    return color && this.rgb2hex(color.r, color.g, color.b);
  }
}
