import type { Pen, Spot } from '../Pen.ts';

/** In nibs. */
const SIZES = [6, 16, 17];

/** A line of dimensions through these places along x, or upright along y; `across` is where the line lies. */
export function drawChain(from: Pen, places: readonly number[], across: number, isUpright = false): void {
  const pen = from.on('dimensions');
  const [tick, overhang, text] = SIZES.map((size) => size * pen.draft.nib) as [number, number, number];
  const spot = (along: number, aside = 0): Spot => (isUpright ? [across + aside, along] : [along, across + aside]);
  pen.line(spot(places[0]! - overhang), spot(places.at(-1)! + overhang));
  for (const [index, place] of places.entries()) {
    pen.line(spot(place - tick, tick), spot(place + tick, -tick));
    pen.line(spot(place, -overhang), spot(place, overhang));
    const next = places[index + 1];
    if (next !== undefined) pen.text(String(next - place), spot((place + next) / 2, -text * 0.7), text, { isUpright });
  }
}
