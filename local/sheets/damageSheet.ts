import type { Draft, Figure } from './Draft.ts';

const font = { name: 'Arial', size: 1 };
const position = { x: 100, y: 100 };

/** Adds what converters get wrong. None of it may keep the sheet from opening. */
export function damageSheet(draft: Draft): void {
  const faults = [
    { components: [{ type: 'MOVE_TO', point: position }, { type: 'LINE_TO' }], parameters: { color: 0 } },
    { components: [{ type: 'CURVE_TO', points: [position] }], parameters: { color: 0 } },
    { text: '', position, font },
    { text: 'nowhere', font },
    { 'image-url': '/images/missing.png', bounds: { 'left-top': position, 'right-bottom': { x: 200, y: 200 } } },
    { shape: 'unknown' },
    'no figure',
    null,
  ];
  draft.figures.get('walls')!.unshift(...(faults as Figure[]));
}

const BUSY = JSON.stringify({ error: 'The storage is busy' });

/** Spoils a folder as storages do, by the last word of its name: "cafm-2-incomplete". */
const LOSSES: Readonly<Record<string, (files: Map<string, string>, lastChunk: string) => void>> = {
  incomplete: (files, lastChunk) => files.delete(lastChunk),
  busy: (files, lastChunk) => files.set(lastChunk, BUSY),
  lost: (files) => files.delete('/manifest.json'),
};

export function loseFiles(files: Map<string, string>, name: string): void {
  const lastChunk = [...files.keys()].findLast((path) => path.startsWith('/html5/drawing'))!;
  LOSSES[name.split('-').at(-1)!]?.(files, lastChunk);
}
