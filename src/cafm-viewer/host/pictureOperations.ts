import { HoldOver } from '~/drawing-core/engine/HoldOver';
import { getPaperContext } from '~/drawing-core/view/getPaperContext';
import type { CafmEngine } from '../engine/CafmEngine';
import type { CafmHost, DrawingOperations } from './CafmHost';

const FAILED = 1;
const PNG = 'data:image/png;base64,';

/** Browsers return an empty data URL for a canvas that is too large or has no size. */
const toPng = (address: string | undefined) => (address?.startsWith(PNG) ? address : undefined);

async function post(address: string, values: Readonly<Record<string, unknown>>, data: string): Promise<void> {
  const query = Object.entries(values).filter(([, value]) => value !== undefined && value !== null);
  const body = new FormData();
  body.append('data', data);
  const search = new URLSearchParams(query.map(([name, value]) => [name, String(value)]));
  const { ok, status } = await fetch(`${address}?${search}`, { method: 'POST', body });
  if (!ok) throw new Error(`status ${status}`);
}

export function pictureOperations(cafm: CafmHost, engine: CafmEngine): Omit<DrawingOperations, 'LoadDrawing'> {
  const { api, canvas, drawing, loader, offset, scale } = engine;
  const { events } = cafm;
  const logger = engine.log('pictures');

  /** What the user sees. A mark that is being edited lies on a canvas of its own, with its handles. */
  function takeScreen(): string | undefined {
    const edited = api.elements().filter((part) => part.isAccessEdit() && !part.canDraw());
    if (!edited.length) return toPng(api.getScreenImage());
    const screen = canvas.ctx.canvas;
    const ctx = getPaperContext();
    Object.assign(ctx.canvas, { width: screen.width, height: screen.height });
    ctx.drawImage(screen, 0, 0);
    canvas.paintOn(ctx, { zoom: scale.val, density: canvas.density, ...canvas.getOrigin() }, () => {
      for (const part of edited) drawing.guard(part, () => part.draw({}));
    });
    return toPng(ctx.canvas.toDataURL());
  }

  /** The whole drawing, as a view of the given size would show it. */
  function paint(width: number, height: number): string {
    const { minx, miny, w, h } = canvas.getModelBox();
    const before = { zoom: scale.val, x: offset.x, y: offset.y };
    const zoom = scale.calcMinScale(width, height, w, h) || before.zoom;
    const [x, y] = [width / 2 - (minx + w / 2) * zoom, height / 2 - (miny + h / 2) * zoom].map(Math.round);
    // The look of lines and labels depends on the zoom of the view. It is set back before the browser shows anything.
    canvas.setView(zoom, before.x, before.y);
    try {
      return drawing.paintPicture({ width, height }, { zoom, x: x!, y: y! }).toDataURL();
    } finally {
      canvas.setView(before.zoom, before.x, before.y);
    }
  }

  return {
    PrintDrawing() {
      const address = takeScreen();
      const page = address ? window.open('', '', '0,0') : null;
      if (!address || !page) return logger.warn('there is no picture, or the browser has blocked the window');
      const picture = page.document.createElement('img');
      picture.src = address;
      picture.style.maxWidth = '100%';
      page.document.body.append(picture);
      page.focus();
      // Called from here, because the content policy forbids scripts in the new page.
      picture.decode().then(
        () => page.print(),
        (failure: unknown) => logger.warn('the picture cannot be printed', String(failure)),
      );
    },

    SaveToPng: takeScreen,

    SendPng(id, reportID) {
      const { imageSendingUrl } = cafm.options;
      if (!imageSendingUrl || (id ?? '') === '') {
        const missing = imageSendingUrl ? '"id" parameter for .SendPng()' : '"imageSendingUrl" parameter';
        events.OnError(FAILED, `Not defined ${missing}`);
        return undefined;
      }
      const sent = new HoldOver();
      const send = async () => {
        const { width, height } = loader.getManifestData()?.info ?? {};
        const picture = width && height && toPng(paint(width, height));
        if (!picture) throw new Error('there is no picture of the drawing');
        await post(imageSendingUrl, { id, reportID }, picture.slice(PNG.length));
      };
      send().then(
        () => void sent.resolve(),
        (failure: unknown) => {
          const message = `The picture was not sent. ${String(failure)}`;
          events.OnError(FAILED, message);
          sent.reject(FAILED, message);
        },
      );
      return sent;
    },
  };
}
