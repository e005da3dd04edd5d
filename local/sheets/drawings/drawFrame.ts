import type { Draft } from '../Draft.ts';

const LOGO = `<svg xmlns="http://www.w3.org/2000/svg" width="400" height="400" viewBox="0 0 40 40">
<rect width="40" height="40" fill="#37659e"/><path d="M8 31V17l8-5v19zm10 0V8h9v23zm11 0V20h4v11z" fill="#fff"/></svg>`;

/** The edge of the paper, the frame and the title block. */
export function drawFrame(draft: Draft, title: string): void {
  const { width, height, nib: unit } = draft;
  const paper = draft.pen('frame');
  paper.on('hatch').rect(0, 0, width, height);
  paper.heavyRect(80 * unit, 30 * unit, width - 110 * unit, height - 60 * unit);

  const pen = paper.at(width - 1130 * unit, height - 270 * unit);
  const cell = (x: number, y: number, w: number, h: number, text: string, size: number) => {
    pen.rect(x * unit, y * unit, w * unit, h * unit);
    pen.text(text, [(x + w / 2) * unit, (y + h / 2) * unit], size * unit);
  };
  const people = [
    [draft.say(['Разработал', 'Drawn']), draft.say(['Орлова', 'Orlova'])],
    [draft.say(['Проверил', 'Checked']), draft.say(['Петров', 'Petrov'])],
    [draft.say(['Утвердил', 'Approved']), draft.say(['Кузнецов', 'Clarke'])],
    [draft.say(['Дата', 'Date']), '11.03.2024'],
  ] as const;
  for (const [row, [role, name]] of people.entries()) {
    cell(0, row * 60, 150, 60, role, 20);
    cell(150, row * 60, 150, 60, name, 20);
  }
  cell(300, 0, 800, 60, draft.say(['Рабочая документация', 'Issued for construction']), 24);
  cell(300, 60, 620, 180, title, Math.min(38, 1000 / title.length));
  pen.rect(920 * unit, 60 * unit, 180 * unit, 180 * unit);
  pen.picture('/images/logo.svg', LOGO, [945 * unit, 85 * unit], 130 * unit, 130 * unit);
}
