import type { HoldOver } from '~/drawing-core/engine/HoldOver';
import { PublicApi } from '~/drawing-core/engine/PublicApi';
import type { Point } from '~/drawing-core/parts/FigureData';
import { isMark, type Mark } from '../marks/Mark';
import type { ThemeOptions } from '../themes/ObjectTheme';
import type { ZoomPanel } from '../tools/ZoomPanel';

type Callback = () => void;

/** The API of the CAFM engine, on which the operations of `cafm` are built. */
export class CafmApi extends PublicApi {
  /** A stopped view moves as well, so that its next start is in the right place. */
  override appendTo(element: HTMLElement): HoldOver {
    const base = this.engine.dom.getBaseElement();
    if (base && this.isStopped()) element.append(base);
    return super.appendTo(element);
  }

  getAllAnnotationElements(): Mark[] {
    return this.elements().filter(isMark);
  }

  /** Returns whether the zoom panel is visible, after showing or hiding it if `isVisible` is given. */
  zoomPanelVisible(isVisible?: boolean): boolean {
    return (this.engine.tools.placeForTools('zoomContainer') as ZoomPanel).visible(isVisible);
  }

  /** The point of the drawing under the pointer. */
  getCanvasMousePos(): Point {
    const { ox, oy } = this.engine.mouse;
    return { x: ox, y: oy };
  }

  /** Fills objects with colors and hatches. `dropped` is called instead of `done` if the engine stops before. */
  setThemeObjects(options: readonly ThemeOptions[], done?: Callback, dropped?: Callback): void {
    if (this.isStopped()) done?.();
    else this.engine.themes?.setThemeObjects(options, done, dropped);
  }

  /** Removes all themes from the figures with the given ids, or from all. */
  removeThemesByObjects(ids?: readonly string[] | null, done?: Callback, dropped?: Callback): void {
    if (this.isStopped()) done?.();
    else this.engine.themes?.removeThemesByObjects(ids, done, dropped);
  }
}
