import type { CafmApi } from '~/cafm-viewer/engine/CafmApi';
import { startOptions } from '~/cafm-viewer/host/startOptions';
import { getBoxMiddle, joinBoxes } from '~/drawing-core/parts/Box';
import type { Point } from '~/drawing-core/parts/FigureData';
import { MongoId } from '~/kernel/ids/MongoId';
import { clone } from '~/kernel/values/objects/clone';
import { BaseTheme } from '~/components/theme/BaseTheme';
import { ThemeUtils } from '~/components/theme/ThemeUtils';
import type { ViewItem } from '../display/ViewItem';
import type { CafmFormData, CafmMark, CafmPin } from './CafmFormData';
import pinSvg from './pin.svg?raw';

/** At a zoom of 100 %, px. */
export const PIN_SIZE = { w: 28, h: 42 } as const;

/** The only color of the picture that is written with six digits. */
const BODY_COLOR = /#[\dA-F]{6}/;

const toAddress = (svg: string) => `data:image/svg+xml;base64,${btoa(svg)}`;

/** The viewer is there once a drawing has been opened. */
const findFigure = (id: string) => (window as Window & { cafmFenPoint?: CafmApi }).cafmFenPoint?.getElementById(id);

export const isPin = (mark: CafmMark): mark is CafmPin => mark.name === 'anno-image';

export const CafmUtils = {
  PIN_PICTURE: toAddress(pinSvg),

  /** What a form stores of marks. Every place has a pin: one is made if the user has set none. */
  toCafmFormData(marks: readonly CafmMark[], document: ViewItem | null): CafmFormData {
    const shapes = marks.filter((mark) => !isPin(mark));
    const pin = marks.findLast(isPin) ?? CafmUtils.createPinByShapes(shapes);
    return clone({ pin, shapes, document });
  },

  createPinByShapes(marks: readonly CafmMark[]): CafmPin {
    const { x, y } = CafmUtils.calculateCenter(marks.flatMap(({ id }) => id ?? []));
    const { w, h } = PIN_SIZE;
    return {
      id: MongoId.create(),
      name: 'anno-image',
      points: [{ x, y }],
      bounds: { 'left-top': { x, y }, 'right-bottom': { x: x + w, y: y + h } },
      ...PIN_SIZE,
      angle: 0,
      imageUrl: CafmUtils.PIN_PICTURE,
      styles: startOptions.globalStyles,
    };
  },

  /** The middle of the box around marks that are on the drawing. */
  calculateCenter(ids: readonly string[]): Point {
    const figures = ids.flatMap((id) => findFigure(id) ?? []);
    if (!figures.length) return { x: 0, y: 0 };
    return getBoxMiddle(joinBoxes(figures.map((figure) => figure.getBoundingBox())));
  },

  /** The picture of a pin in a color of the theme, such as "states.opened". */
  changePinColor: (path: string): string =>
    toAddress(pinSvg.replace(BODY_COLOR, ThemeUtils.toThemeColor(BaseTheme, path))),
};
