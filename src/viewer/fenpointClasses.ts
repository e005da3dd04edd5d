// The classes and helpers of the core, under the names that the app uses. Importing this creates no engine.
export { CrossingHelper as FenpointCrossingHelperClass } from '~/drawing-core/elements/CrossingHelper';
export { AnimateControl as FenpointAnimateControlClass } from '~/drawing-core/engine/AnimateControl';
export { EngineBus as FenpointBroadcastClass } from '~/drawing-core/engine/EngineBus';
export { ExternalCodes as FenpointExternalCodes } from '~/drawing-core/engine/ExternalCodes';
export { HoldOver as FenpointHoldOverClass } from '~/drawing-core/engine/HoldOver';
export { Portion as FenpointPortion } from '~/drawing-core/engine/Portion';
export { FigureClass as FenpointFigureClass } from '~/drawing-core/parts/FigureClass';
export { FigureWithHoverClass as FenpointFigureWithHoverClass } from '~/drawing-core/parts/FigureWithHoverClass';
export { ImageFigureClass as FenpointAnnotationImageFigureClass } from '~/drawing-core/parts/ImageFigureClass';
export { TextFigureClass as FenpointTextFigureClass } from '~/drawing-core/parts/TextFigureClass';
export * as FenpointSorting from '~/drawing-core/utils/adaptiveSort';
export { DomHelper as FenpointDomHelper } from '~/drawing-core/utils/DomHelper';
export { EngineUtils as FenpointUtilsClass } from '~/drawing-core/utils/EngineUtils';
export { sizeOf as FenpointSizeOf } from '~/drawing-core/utils/findHeaviest';
export {
  getTimeInterval as FenpointGetTimeInterval,
  makeTimeInfo as FenpointTimeInfo,
} from '~/drawing-core/utils/makeTimeInfo';
export { CanvasEl as FenpointCanvasEl } from '~/drawing-core/view/CanvasEl';
export { CanvasHelper as FenpointCanvasHelper } from '~/drawing-core/view/CanvasHelper';
