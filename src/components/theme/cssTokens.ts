import { TaskStateColors } from '~/vocabulary/TaskStateColors';
import { ADDITIONAL_COLOR } from './colors/ADDITIONAL_COLOR';
import { BaseTheme } from './BaseTheme';
import { CORNER_RADIUS } from './sizes/CORNER_RADIUS';
import { DESKTOP_HEADER } from './sizes/DESKTOP_HEADER';
import { DISABLE_OPACITY } from './DISABLE_OPACITY';
import { IndentSize } from './sizes/IndentSize';
import { MAX_CONTENT_WIDTH } from './sizes/MAX_CONTENT_WIDTH';
import { MOBILE_HEADER } from './sizes/MOBILE_HEADER';
import { BACKDROP_COLOR, black } from './colors/palette';
import { Z_INDEX_CONST } from './Z_INDEX_CONST';

const { palette, typography, shadows } = BaseTheme;

const px = (size?: number | string) => `${size}px`;
const layers = Object.entries(Z_INDEX_CONST).filter(([, level]) => typeof level === 'number');

/**
 * The theme as CSS variables, for the style sheets of the older pages. The app does not load this module: it loads
 * `tokens.css`, which `npm run tokens` writes from it.
 */
export const cssTokens: Readonly<Record<string, string | number | undefined>> = {
  text: palette.text.primary,
  'text-medium': palette.text.secondary,
  'text-disabled': palette.text.disabled,
  white: ADDITIONAL_COLOR.whiteSurface,
  black: palette.common.black,
  surface: palette.background.default,
  accent: palette.primary.main,
  'accent-dark': palette.primary.dark,
  'accent-light': palette.primary[50],
  danger: palette.error.main,
  'danger-light': palette.error[50],
  warning: palette.warning[500],
  'warning-light': palette.warning[50],
  archive: palette.warning[100],
  control: palette.grey[500],
  'field-focus': palette.warning[500],
  handle: palette.grey[400],
  hover: palette.action.hover,
  placeholder: black(0.08),
  divider: palette.divider,
  backdrop: BACKDROP_COLOR,
  'disabled-opacity': DISABLE_OPACITY,
  ...TaskStateColors,
  ...Object.fromEntries(Object.entries(palette.stateTexts).map(([state, color]) => [`${state}-text`, color])),

  // Numbered like the steps of `sx`: `--space-2` is `p: 2`.
  'space-1': px(IndentSize.ExtraSmall),
  'space-2': px(IndentSize.Small),
  'space-3': px(IndentSize.Medium),
  'space-4': px(IndentSize.Large),
  column: px(MAX_CONTENT_WIDTH),
  'header-desktop': px(DESKTOP_HEADER),
  'header-mobile': px(MOBILE_HEADER),
  radius: CORNER_RADIUS.SMALL,
  'radius-menu': CORNER_RADIUS.MEDIUM,
  'radius-sheet': CORNER_RADIUS.LARGE,
  shadow: shadows[3],
  'shadow-menu': shadows[8],
  'shadow-popup': shadows[24],

  'font-family': typography.fontFamily,
  'font-caption': px(typography.caption.fontSize),
  'font-body2': px(typography.body2.fontSize),
  'font-body1': px(typography.body1.fontSize),
  'font-h6': px(typography.h6.fontSize),

  ...Object.fromEntries(layers.map(([name, level]) => [`layer-${name.toLowerCase().replaceAll('_', '-')}`, level])),
};
