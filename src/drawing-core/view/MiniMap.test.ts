import { expect, test } from 'vitest';
import { startTestEngine } from '../testEngine.testing';

test('the mini map shows the whole sheet, and its frame follows the view, also one of another size', async () => {
  const { api, dom, miniMap, offset } = startTestEngine({ width: 1000, height: 800, showMiniMap: true });
  api.addElement({
    name: 'shape',
    points: [
      { x: 0, y: 0 },
      { x: 2000, y: 1000 },
    ],
  } as object);
  await new Promise<unknown>((resolve) => miniMap.drawMiniMap().then(resolve));
  const boxOf = (name: string) =>
    dom.getBaseElement().querySelector(`.fenpoint-mini-map-${name}`)!.getBoundingClientRect();
  expect(boxOf('container')).toMatchObject({ width: 300, height: 150, right: 990, bottom: 790 });

  api.zoom(100);
  await new Promise<void>((resolve) => api.offset(-400, -200, resolve));
  expect(boxOf('border')).toMatchObject({ left: 690 + 60, top: 640 + 30, width: 150, height: 120 });

  dom.getBaseElement().style.width = '800px';
  offset.checkResize();
  expect([dom.getCanvasElement().width, api.zoom(), api.offset()]).toEqual([800, 100, { x: -400, y: -200 }]);
  expect(boxOf('border')).toMatchObject({ width: 96, height: 96 });
});
