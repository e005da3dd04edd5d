import { TaskStateColors } from '~/vocabulary/TaskStateColors';
import { COMMON_COLOR } from './COMMON_COLOR';
import { GREY_COLOR_HUES } from './GREY_COLOR_HUES';
import { PRIMARY_COLOR_HUES, PRIMARY_COLOR_HUE_MAIN } from './PRIMARY_COLOR_HUES';

/** Colours that screens use directly. The state colours are too light for text: see `STATE_TEXT_COLOR`. */
export const AppColors = {
  STATE_OPENED: TaskStateColors.opened,
  STATE_COMPLETED: TaskStateColors.completed,
  STATE_VERIFIED: TaskStateColors.verified,
  DEFAULT_LIGHT: GREY_COLOR_HUES[400],
  DEFAULT_ACTIVE: PRIMARY_COLOR_HUES[PRIMARY_COLOR_HUE_MAIN],
  LIGHT_GRAY: GREY_COLOR_HUES[300],
  LIGHT_BACKGROUND: GREY_COLOR_HUES[50],
  CONTRAST_COLOR: COMMON_COLOR.WHITE,
  /** The phone's own status bar, while no bar of the app lies below it. */
  STATUS_BAR: '#606472',
} as const;
