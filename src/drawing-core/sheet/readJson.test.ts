import { expect, test } from 'vitest';
import { readJson } from './readJson';

function read(text: string, pieceLength: number): { value: unknown; pauses: number } {
  const reading = readJson(text, pieceLength);
  for (let pauses = 0; ; pauses++) {
    const { done, value } = reading.next();
    if (done) return { value, pauses };
  }
}

const layer = (name: string, figures: number) => ({
  layerName: name,
  figures: Array.from({ length: figures }, (_, id) => ({ id, text: '"}],\\', points: [{ x: id / 3, y: -1e-7 }, []] })),
});
const document = [
  layer('Стены "1"', 40),
  null,
  true,
  [[[]], {}],
  layer('', 0),
  { ...layer('a\\', 9), long: 'ж'.repeat(90) },
];

test.each([1, 7, 60, 300, 1e6])('reads the same as at once, in pieces of %i', (pieceLength) => {
  for (const text of [JSON.stringify(document), JSON.stringify({ document }, null, 2), ' 12 ', '"a"', ' [ ] ']) {
    expect(read(text, pieceLength).value).toEqual(JSON.parse(text));
  }
});

test('pauses after each piece', () => {
  const text = JSON.stringify([layer('a', 1000)]);
  expect(read(text, text.length / 50).pauses).toBeGreaterThan(48);
});

test('refuses what is cut off or no JSON', () => {
  const text = JSON.stringify(document);
  for (let length = 0; length < text.length; length += 13) expect(() => read(text.slice(0, length), 60)).toThrow();
  const open = text.slice(0, -1);
  for (const wrong of ['<html>', `${text}]`, `${open}}`, `${open},]`, text.replace(':', ' ')]) {
    expect(() => read(wrong, 60), wrong.slice(-40)).toThrow();
  }
});
