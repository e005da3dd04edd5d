import { HoldOver } from '~/drawing-core/engine/HoldOver';
import { getPaperContext } from '~/drawing-core/view/getPaperContext';
import type { CafmEngine } from '../engine/CafmEngine';
import type { CafmHost, DrawingOperations } from './CafmHost';

const FAILED = 1;
const PNG = 'data:image/png;base64,';

/** Browsers return an empty data URL for a canvas that is too large or has no size. */
const toPng = (address: string | undefined) => (address?.startsWith(PNG) ? address : undefined);

async function post(address: string, values: Readonly<Record<string, unknown>>, data: string): Promise<void> {
  const query = Object.entries(values).filter(([, value]) => value !== undefined);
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

  /** The whole drawing, in the middle of a picture of the given size. */
  function paint(width: number, height: number): string | undefined {
    const ctx = getPaperContext();
    Object.assign(ctx.canvas, { width, height });
    canvas.clear(ctx);
    const { val: zoom } = scale;
    const { x, y } = offset;
    const fitting = scale.calcMinScale(width, height, canvas.getModelWidth(), canvas.getModelHeight()) || zoom;
    // Lines and labels depend on the zoom of the view. Nothing is shown before it is set back.
    canvas.setView(fitting, x, y);
    try {
      const model = drawing.paintModel(fitting);
      ctx.drawImage(model, Math.round((width - model.width) / 2), Math.round((height - model.height) / 2));
      return ctx.canvas.toDataURL();
    } finally {
      canvas.setView(zoom, x, y);
    }
  }

  return {
    PrintDrawing() {
      const address = toPng(api.getScreenImage());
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

    SaveToPng: () => toPng(api.getScreenImage()),

    SendPng(id, reportID) {
      const { imageSendingUrl } = cafm.options;
      if (!imageSendingUrl || id === undefined || id === '') {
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
