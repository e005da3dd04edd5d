import type { ColorValue } from './colorToStr';

/** The options that a host passes to `start`. */
export interface StartOptions {
  /** The host element, or its selector. */
  el: HTMLElement | string;
  /** Elements of the host: `drawing` shows while the engine draws, `scale` gets the zoom in percent. */
  indicators?: Readonly<Record<string, HTMLElement | string>>;
  tools?: { defaultTool?: string; returnToDefault?: boolean };
  /** The look of what tools draw. */
  globalStyles?: { fillStyle?: string; strokeStyle?: string; lineWidth?: number };
  tooltip?: { selectionColor?: ColorValue; tools?: Readonly<Record<string, boolean>> };
  /** Line width factor of selection looks. */
  lineRatio?: number;
  hoverColor?: ColorValue;
  /** Only the hovered figure with the highest priority is highlighted. */
  usePriorityHover?: boolean;
  useAutoClearSelection?: boolean;
  /** A tap on a pile of figures selects one only. */
  useSelectLastElement?: boolean;
  clearColor?: string;
  /** The name of a hit test. */
  selectionDetectType?: string;
  selectionFillType?: string;
  selectionFillColor?: ColorValue;
  selectionStrokeColor?: ColorValue;
  selectionLineJoin?: CanvasLineJoin;
  showMiniMap?: boolean;
  /** The name of a list of figures to begin with. */
  model?: string;
  /** `showCanvases` puts the hidden canvases beside the picture. */
  debug?: { showCanvases?: boolean };
  /** Has no effect: texts are drawn large and scaled down, so a browser's minimum font size does not matter. */
  minFontSize?: number;
  /** These three are kept for listeners; the engine doesn't read them. */
  offset?: object;
  crossDetectSelection?: boolean;
  usePlanLoadIndicator?: boolean;
  bimObjectSelectionColor?: ColorValue;
}

export interface EngineConfig extends Omit<StartOptions, 'indicators'> {
  el: HTMLElement;
  indicators: Readonly<Record<string, HTMLElement | undefined>>;
  tools: NonNullable<StartOptions['tools']>;
  globalStyles: NonNullable<StartOptions['globalStyles']>;
  tooltip: NonNullable<StartOptions['tooltip']>;
  debug: NonNullable<StartOptions['debug']>;
  lineRatio: number;
  hoverColor: string;
  clearColor: string;
}
