import { colorToStr, type ColorValue } from '../engine/colorToStr';
import { BasePartClass } from './BasePartClass';
import type { DrawOptions } from './DrawOptions';
import type { PartData } from './FigureData';
import type { PartParams } from './PartClass';

const ANNOTATION_LAYER = 'annotation';

export interface AnnotationData extends PartData {
  styles?: { lineWidth?: number; strokeStyle?: ColorValue; fillStyle?: ColorValue };
}

/** Returns undefined for an invalid color: a canvas would ignore it, and paint in the previous figure's color. */
function readColor(value: ColorValue | undefined): string | undefined {
  const isValue = typeof value === 'string' || typeof value === 'number' || Array.isArray(value);
  const text = isValue ? colorToStr(value) : '';
  return CSS.supports('color', text) ? text : undefined;
}

/** What users draw on a sheet. The sheet's own texts come with a layer and stay in it. */
export class FenpointAnnotationBaseClass<Data extends AnnotationData = AnnotationData> extends BasePartClass<Data> {
  override initBase(figure: Data, params: PartParams): void {
    super.initBase(figure, {
      ...params,
      layerGroup: params.layerGroup ?? ANNOTATION_LAYER,
      layerName: params.layerGroup ? params.layerName : ANNOTATION_LAYER,
      editing: true,
    });
  }

  initAnnoDrawParams({ styles }: AnnotationData): void {
    this.drawParams = {
      ...this.drawParams,
      lineWidth: styles?.lineWidth,
      strokeStyle: readColor(styles?.strokeStyle) ?? '#ccc',
      lineJoin: 'round',
    };
    this.hasSelection = true;
  }

  setAnnoDrawStyles(options: DrawOptions): void {
    const ctx = this.engine.canvas.buffCtx;
    ctx.lineWidth = this.getLineWidth(options);
    ctx.strokeStyle = BasePartClass.getStrokeStyle(this.drawParams, options);
    ctx.lineJoin = BasePartClass.getLineJoin(this.drawParams, options);
  }

  override onHover(): void {
    const { selectionStrokeColor, lineRatio } = this.engine.config;
    this.draw({
      isHover: true,
      lineJoin: 'round',
      strokeStyle: selectionStrokeColor ? colorToStr(selectionStrokeColor) : undefined,
      lineRatio,
    });
  }
}
