/*
 * Sets the size of the viewer's element and chooses the tool behind the cursor.
 */
import { HoldOver } from '~/drawing-core/engine/HoldOver';
import type { CafmEngine } from '../engine/CafmEngine';
import type { CafmHost, ViewerOperations } from './CafmHost';
import { CURSOR_TOOLS } from './CURSOR_TOOLS';
import { whenDrawn } from './whenDrawn';

const toCss = (size: number | string) => (typeof size === 'number' ? `${size}px` : size);

export const viewerOperations = ({ events }: CafmHost, engine: CafmEngine): Omit<ViewerOperations, 'fenPoint'> => ({
  resize(width, height) {
    if (engine.isStopped()) return new HoldOver().resolve();
    // The style must be set before checkResize, which takes over the new size; the drawing then
    // follows.
    Object.assign(engine.config.el.style, { width: toCss(width), height: toCss(height) });
    engine.offset.checkResize();
    return whenDrawn(engine);
  },

  CursorMode(mode, params) {
    // Unknown modes are ignored. Asking for own keys keeps inherited names such as "toString" from
    // passing as modes.
    if (!Object.hasOwn(CURSOR_TOOLS, mode)) return;
    if (mode === 'DrawImage' && !params?.imageUrl) {
      return events.OnError(1, 'Not defined "imageUrl" parameter for image annotation');
    }
    // Only these two tools are handed a picture; the others get undefined, even if the host passed
    // one.
    const takesPicture = mode === 'DrawImage' || mode === 'Select';
    const picture = params?.imageUrl ? params : { imageUrl: '' };
    engine.api.selectTool(CURSOR_TOOLS[mode], takesPicture ? picture : undefined);
  },
});
