import Konva from 'konva';
import { colorToStr } from '~/drawing-core/engine/colorToStr';
import type { Point } from '~/drawing-core/parts/FigureData';
import { getPaperContext } from '~/drawing-core/view/getPaperContext';
import { type Figure, VIEW } from './largeSheet.ts';

/** Another way to show figures. `draw` returns when the browser has painted. */
export type Painter = (figures: readonly Figure[]) => { draw: (zoom: number) => void; free?: () => void };

const colorOf = (figure: Figure) => colorToStr('font' in figure ? figure.font.color! : figure.parameters!.color!);

const ctx = getPaperContext();
Object.assign(ctx.canvas, VIEW);

/** Strokes each figure on its own, on a canvas like the engine's. */
export const plainLoop: Painter = (figures) => {
  const colors = figures.map(colorOf);
  const draw = (zoom: number) => {
    ctx.resetTransform();
    ctx.clearRect(0, 0, VIEW.width, VIEW.height);
    ctx.scale(zoom, zoom);
    for (const [index, figure] of figures.entries()) {
      ctx.fillStyle = ctx.strokeStyle = colors[index]!;
      if ('font' in figure) {
        ctx.font = `${figure.font.size}px ${figure.font.name}`;
        ctx.fillText(figure.text!, figure.position.x, figure.position.y);
        continue;
      }
      ctx.beginPath();
      for (const component of figure.components) {
        if ('points' in component) {
          const [a, b, c] = component.points as [Point, Point, Point?];
          if (c) ctx.bezierCurveTo(a.x, a.y, b.x, b.y, c.x, c.y);
          else ctx.quadraticCurveTo(a.x, a.y, b.x, b.y);
        } else if (component.type === 'MOVE_TO') ctx.moveTo(component.point.x, component.point.y);
        else ctx.lineTo(component.point.x, component.point.y);
      }
      if (figure.parameters!.filled) ctx.fill();
      ctx.stroke();
    }
    ctx.getImageData(0, 0, 1, 1);
  };
  return { draw };
};

/** In its fastest form: no hit canvas, and curves as lines through their points. */
export const konva: Painter = (figures) => {
  Konva.autoDrawEnabled = false;
  const stage = new Konva.Stage({ container: document.createElement('div'), ...VIEW });
  const layer = new Konva.Layer({ listening: false });
  stage.add(layer);
  for (const figure of figures) {
    const color = colorOf(figure);
    if ('font' in figure) {
      const { position, text, font } = figure;
      layer.add(new Konva.Text({ ...position, text, fontFamily: font.name, fontSize: font.size, fill: color }));
      continue;
    }
    const points = figure.components.flatMap((each) => ('points' in each ? each.points : each.point));
    const filling = figure.parameters!.filled ? { closed: true, fill: color } : {};
    layer.add(
      new Konva.Line({ points: points.flatMap(({ x, y }) => [x, y]), stroke: color, strokeWidth: 1, ...filling }),
    );
  }
  const draw = (zoom: number) => {
    stage.scale({ x: zoom, y: zoom });
    layer.draw();
    layer.getNativeCanvasElement().getContext('2d')!.getImageData(0, 0, 1, 1);
  };
  return { draw, free: () => stage.destroy() };
};
