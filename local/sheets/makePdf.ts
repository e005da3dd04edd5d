import { deflateSync } from 'node:zlib';
import type { PathComponent, Point, TextFigureData } from '~/drawing-core/parts/FigureData';
import type { Draft, Figure } from './Draft.ts';
import { type Color, type Layer, layers } from './layers.ts';

const PAGE_WIDTH = 842;
const LINE_UNITS = 2;
/** The usual width of a letter of Helvetica, as a share of its size: a text has to be moved by half its width. */
const LETTER_WIDTH = 0.53;

const numbers = (...values: number[]) => values.map((value) => Number(value.toFixed(2))).join(' ');
const at = (...points: readonly Point[]) => numbers(...points.flatMap(({ x, y }) => [x, y]));
const paint = (color: Color) => numbers(...color.map((part) => part / 255));

/** PDF has no quadratic curves. Their control point counts twice. */
const toPath = (component: PathComponent): string => {
  if ('point' in component) return `${at(component.point)} ${component.type === 'MOVE_TO' ? 'm' : 'l'}`;
  const { points } = component;
  return `${at(...(points.length < 3 ? [points[0]!, ...points] : points))} c`;
};

function write({ text = '', position: { x, y }, font, align }: TextFigureData): string {
  const { size, rotation = 0, color } = font;
  const [cos, sin] = [Math.cos(rotation), Math.sin(rotation)];
  const back = align === 'left' ? 0 : (text.length * size * LETTER_WIDTH) / (align === 'right' ? 1 : 2);
  const down = size / 3;
  const place = numbers(cos, sin, sin, -cos, x - back * cos - down * sin, y - back * sin + down * cos);
  return `BT ${paint(color as Color)} rg /F ${numbers(size)} Tf ${place} Tm (${text.replaceAll(/[\\()]/g, '\\$&')}) Tj ET`;
}

function toOperators(figure: Figure): string {
  if ('text' in figure) return write(figure);
  if (!('components' in figure)) return '';
  const { filled, color } = figure.parameters!;
  const path = figure.components.map(toPath).join(' ');
  return filled ? `${paint(color as Color)} rg ${path} f` : `${paint(color as Color)} RG ${path} S`;
}

/** A drawing as a PDF, without pictures and in English: the font that every viewer has lacks Cyrillic. */
export function makePdf(draft: Draft): Buffer<ArrayBuffer> {
  const zoom = (PAGE_WIDTH * draft.mmPerUnit) / draft.width;
  const height = Math.round((PAGE_WIDTH * draft.height) / draft.width);
  const figures = (Object.keys(layers) as Layer[]).flatMap((layer) => draft.figures.get(layer) ?? []);
  const operators = [`${zoom} 0 0 ${-zoom} 0 ${height} cm ${LINE_UNITS} w`, ...figures.map(toOperators)].join('\n');
  const content = deflateSync(Buffer.from(operators, 'latin1'));
  const objects = [
    '<</Type /Catalog /Pages 2 0 R>>',
    '<</Type /Pages /Kids [3 0 R] /Count 1>>',
    `<</Type /Page /Parent 2 0 R /MediaBox [0 0 ${PAGE_WIDTH} ${height}] /Contents 5 0 R /Resources <</Font <</F 4 0 R>>>>>>`,
    '<</Type /Font /Subtype /Type1 /BaseFont /Helvetica /Encoding /WinAnsiEncoding>>',
    `<</Length ${content.length} /Filter /FlateDecode>> stream\n${content.toString('latin1')}\nendstream`,
  ];
  let file = '%PDF-1.4\n';
  const offsets = objects.map((object, index) => {
    const offset = file.length;
    file += `${index + 1} 0 obj ${object}\nendobj\n`;
    return `${String(offset).padStart(10, '0')} 00000 n \n`;
  });
  const count = objects.length + 1;
  const table = `xref\n0 ${count}\n0000000000 65535 f \n${offsets.join('')}`;
  return Buffer.from(
    `${file}${table}trailer <</Size ${count} /Root 1 0 R>>\nstartxref\n${file.length}\n%%EOF`,
    'latin1',
  );
}
