import { STOPPED } from '~/drawing-core/engine/ExternalCodes';
import { HoldOver } from '~/drawing-core/engine/HoldOver';
import type { CafmEngine } from '../engine/CafmEngine';
import type { CafmHost, ViewerOperations } from './CafmHost';
import { CURSOR_TOOLS } from './CURSOR_TOOLS';

const toCss = (size: number | string) => (typeof size === 'number' ? `${size}px` : size);

export const viewerOperations = (
  { events }: CafmHost,
  { api, dom, offset, drawing }: CafmEngine,
): Omit<ViewerOperations, 'fenPoint'> => ({
  resize(width, height) {
    const drawn = new HoldOver();
    if (api.isStopped()) return drawn.resolve();
    Object.assign(dom.getBaseElement().style, { width: toCss(width), height: toCss(height) });
    offset.checkResize();
    drawing.redraw(
      () => drawn.resolve(),
      () => drawn.reject(STOPPED),
    );
    return drawn;
  },

  CursorMode(mode, params) {
    if (!Object.hasOwn(CURSOR_TOOLS, mode)) return;
    if (mode === 'DrawImage' && !params?.imageUrl) {
      return events.OnError(1, 'Not defined "imageUrl" parameter for image annotation');
    }
    const takesPicture = mode === 'DrawImage' || mode === 'Select';
    const picture = params?.imageUrl ? params : { imageUrl: '' };
    api.selectTool(CURSOR_TOOLS[mode], takesPicture ? picture : undefined);
  },
});
