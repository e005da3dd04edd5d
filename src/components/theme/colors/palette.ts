import { alpha, type PaletteOptions } from '@mui/material/styles';
import type { TaskState } from '~/vocabulary/TaskState';
import { TaskStateColors } from '~/vocabulary/TaskStateColors';
import { ADDITIONAL_COLOR } from './ADDITIONAL_COLOR';
import { COMMON_COLOR } from './COMMON_COLOR';
import { DISABLE_OPACITY } from '../DISABLE_OPACITY';
import { ERROR_COLOR_HUES, ERROR_COLOR_HUE_MAIN } from './ERROR_COLOR_HUES';
import { GREY_COLOR_HUES } from './GREY_COLOR_HUES';
import { INFO_COLOR_HUES } from './INFO_COLOR_HUES';
import {
  PRIMARY_COLOR_HUES,
  PRIMARY_COLOR_HUE_DARK,
  PRIMARY_COLOR_HUE_LIGHT,
  PRIMARY_COLOR_HUE_MAIN,
  PRIMARY_CONTRAST_TEXT,
} from './PRIMARY_COLOR_HUES';
import { STATE_TEXT_COLOR } from './STATE_TEXT_COLOR';
import {
  SUCCESS_COLOR_HUES,
  SUCCESS_COLOR_HUE_DARK,
  SUCCESS_COLOR_HUE_LIGHT,
  SUCCESS_COLOR_HUE_MAIN,
} from './SUCCESS_COLOR_HUES';
import { WARNING_COLOR_HUES } from './WARNING_COLOR_HUES';

type Hues = Readonly<Record<50 | 100 | 200 | 300 | 400 | 500 | 600 | 700 | 800 | 900, string>>;

declare module '@mui/material/styles' {
  interface PaletteColor extends Hues {}
  interface TypeText {
    hint: string;
  }
  interface Palette {
    /** The colours of the pins, for dots, rings and fills. */
    states: Record<TaskState, string>;
    /** The same colours, darkened: for text, and for the background of white text. */
    stateTexts: Record<TaskState, string>;
  }
  interface PaletteOptions {
    states?: Palette['states'];
    stateTexts?: Palette['stateTexts'];
  }
}

export const black = (opacity: number): string => alpha(COMMON_COLOR.BLACK, opacity);

/** Dims the page behind every dialog, popup and sheet. */
export const BACKDROP_COLOR = black(0.25);

const primary = {
  main: PRIMARY_COLOR_HUES[PRIMARY_COLOR_HUE_MAIN],
  light: PRIMARY_COLOR_HUES[PRIMARY_COLOR_HUE_LIGHT],
  dark: PRIMARY_COLOR_HUES[PRIMARY_COLOR_HUE_DARK],
  contrastText: PRIMARY_COLOR_HUES[PRIMARY_CONTRAST_TEXT],
};

export const palette: PaletteOptions = {
  mode: 'light',
  common: { black: COMMON_COLOR.BLACK, white: COMMON_COLOR.WHITE },
  primary: { ...PRIMARY_COLOR_HUES, ...primary },
  secondary: primary,
  success: {
    ...SUCCESS_COLOR_HUES,
    main: SUCCESS_COLOR_HUES[SUCCESS_COLOR_HUE_MAIN],
    light: SUCCESS_COLOR_HUES[SUCCESS_COLOR_HUE_LIGHT],
    dark: SUCCESS_COLOR_HUES[SUCCESS_COLOR_HUE_DARK],
    contrastText: primary.contrastText,
  },
  error: { ...ERROR_COLOR_HUES, main: ERROR_COLOR_HUES[ERROR_COLOR_HUE_MAIN] },
  warning: WARNING_COLOR_HUES,
  info: INFO_COLOR_HUES,
  grey: GREY_COLOR_HUES,
  text: {
    primary: ADDITIONAL_COLOR.surfaceHighEmphasis,
    secondary: ADDITIONAL_COLOR.surfaceMediumEmphasis,
    disabled: ADDITIONAL_COLOR.surfaceDisable,
    hint: ADDITIONAL_COLOR.surfaceDisable,
  },
  background: { default: ADDITIONAL_COLOR.greySurface, paper: ADDITIONAL_COLOR.whiteSurface },
  action: { disabledOpacity: DISABLE_OPACITY, selectedOpacity: 0.16, hoverOpacity: 0.04, hover: black(0.04) },
  divider: black(0.12),
  states: TaskStateColors,
  stateTexts: STATE_TEXT_COLOR,
};
