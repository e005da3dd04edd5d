import type { Components, Theme } from '@mui/material/styles';
// Adds the date and time pickers to the type of `components`.
import type {} from '@mui/x-date-pickers/themeAugmentation';
import { ADDITIONAL_COLOR } from './colors/ADDITIONAL_COLOR';
import { CORNER_RADIUS } from './sizes/CORNER_RADIUS';
import { DISABLE_OPACITY } from './DISABLE_OPACITY';
import { DIVIDER_HEIGHT } from './sizes/DIVIDER_HEIGHT';
import { ERROR_COLOR_HUES, ERROR_COLOR_HUE_MAIN } from './colors/ERROR_COLOR_HUES';
import { GREY_COLOR_HUES } from './colors/GREY_COLOR_HUES';
import { BACKDROP_COLOR, black } from './colors/palette';
import { PRIMARY_COLOR_HUES, PRIMARY_COLOR_HUE_MAIN } from './colors/PRIMARY_COLOR_HUES';
import { LEAST_CONTENT, LOW_WINDOW } from './sizes/LOW_WINDOW';
import { fingerBox, touchArea } from './sizes/touchArea';
import { translucentSurface } from './translucentSurface';
import { WARNING_COLOR_HUES } from './colors/WARNING_COLOR_HUES';

const { SMALL: RADIUS, LARGE: POPUP_RADIUS } = CORNER_RADIUS;
/** Grows stronger for those who prefer more contrast; the palette's own value is fixed. */
const DIVIDER = 'var(--divider)';
const LINE = `${DIVIDER_HEIGHT}px solid ${DIVIDER}`;
const { greySurface, surfaceHighEmphasis, surfaceMediumEmphasis, surfaceDisable, whiteSurface } = ADDITIONAL_COLOR;
const primary = PRIMARY_COLOR_HUES[PRIMARY_COLOR_HUE_MAIN];

const small = { fontSize: 12, lineHeight: '16px', fontWeight: 500 } as const;
const label = { ...small, color: surfaceHighEmphasis };
const labelInAllStates = {
  ...label,
  '&.Mui-focused, &.Mui-disabled, &.Mui-error': { color: surfaceHighEmphasis },
};
const disabledControl = { '&.Mui-disabled': { color: surfaceDisable } };
const tick = { ...disabledControl, '& input': fingerBox };
const focusInside = { '&.Mui-focusVisible': { outlineOffset: -2 } };

export const components: Components<Theme> = {
  MuiButtonBase: {
    styleOverrides: {
      root: {
        '&.Mui-focusVisible': { outline: `2px solid ${primary}`, outlineOffset: 2 },
        // The outline already shows the focus, and the pulsating ripple lowers the contrast of the label.
        '& .MuiTouchRipple-ripplePulsate': { display: 'none' },
      },
    },
  },
  MuiBackdrop: {
    styleOverrides: { root: { backgroundColor: BACKDROP_COLOR }, invisible: { backgroundColor: 'transparent' } },
  },
  // While a dialog or menu fades out, a second press would run its action again.
  MuiModal: { defaultProps: { slotProps: { root: ({ open }) => ({ inert: !open }) } } },
  MuiDialog: {
    styleOverrides: {
      paper: {
        borderRadius: RADIUS,
        ...translucentSurface(),
        [LOW_WINDOW]: { marginBlock: 8, maxHeight: 'calc(100% - 16px)' },
      },
      paperWidthSm: { maxWidth: 600 },
      paperWidthLg: { maxWidth: 1000 },
      paperFullScreen: {
        '&&': { maxWidth: '100%' },
        [LOW_WINDOW]: { marginBlock: 0, maxHeight: 'none' },
        paddingTop: 'env(safe-area-inset-top)',
        paddingBottom: 'env(safe-area-inset-bottom)',
        borderRadius: 0,
        backgroundColor: greySurface,
        backdropFilter: 'none',
        WebkitBackdropFilter: 'none',
      },
    },
  },
  MuiDialogTitle: { styleOverrides: { root: { flex: 'none', height: 72, padding: '8px 24px' } } },
  MuiDialogContent: { styleOverrides: { root: { padding: '0 24px', ...LEAST_CONTENT } } },
  MuiDialogActions: { styleOverrides: { root: { padding: 24 }, spacing: { padding: 16 } } },
  MuiDivider: { styleOverrides: { root: { borderColor: DIVIDER } } },
  MuiSkeleton: { styleOverrides: { root: { '@media (prefers-reduced-motion: reduce)': { animation: 'none' } } } },
  MuiButton: {
    defaultProps: { color: 'inherit', disableElevation: true },
    styleOverrides: {
      root: {
        ...touchArea,
        height: 40,
        borderRadius: RADIUS,
        fontSize: 14,
        variants: [
          { props: { color: 'inherit' }, style: { color: surfaceMediumEmphasis } },
          { props: { variant: 'outlined' }, style: { border: LINE, '&:hover': { border: LINE } } },
          {
            props: { variant: 'contained', color: 'inherit' },
            style: { backgroundColor: GREY_COLOR_HUES[200], '&:hover': { backgroundColor: GREY_COLOR_HUES[300] } },
          },
          {
            props: { variant: 'contained' },
            style: { '&.Mui-disabled': { color: whiteSurface, opacity: DISABLE_OPACITY } },
          },
          {
            props: ({ variant, color }) => variant === 'contained' && (color === 'primary' || color === 'secondary'),
            style: { '&.Mui-disabled': { backgroundColor: primary } },
          },
        ],
      },
      sizeSmall: { height: 32 },
      sizeLarge: { height: 48 },
    },
  },
  MuiIconButton: {
    styleOverrides: {
      root: {
        ...touchArea,
        padding: 8,
        borderRadius: RADIUS,
        fontSize: 24,
        '&:hover': { backgroundColor: black(0.04) },
        '&.Mui-disabled': { color: surfaceDisable },
        variants: [{ props: ({ color = 'default' }) => color === 'default', style: { color: surfaceMediumEmphasis } }],
      },
    },
  },
  MuiSvgIcon: { styleOverrides: { root: { fontSize: 24 }, colorDisabled: { color: surfaceDisable } } },
  MuiOutlinedInput: {
    styleOverrides: {
      root: {
        borderRadius: RADIUS,
        backgroundColor: whiteSurface,
        '.MuiInputLabel-root + &': { marginTop: 0 },
        '&:hover .MuiOutlinedInput-notchedOutline': { borderColor: DIVIDER },
        '&.Mui-focused .MuiOutlinedInput-notchedOutline': { borderColor: WARNING_COLOR_HUES[500] },
        '&.Mui-disabled .MuiOutlinedInput-notchedOutline': { borderColor: DIVIDER },
        '&.Mui-error .MuiOutlinedInput-notchedOutline': { borderColor: ERROR_COLOR_HUES[ERROR_COLOR_HUE_MAIN] },
      },
      adornedEnd: { paddingRight: 8 },
      // The label stands above the field, so the outline needs no gap for it.
      notchedOutline: { top: 0, borderColor: DIVIDER, '& legend': { display: 'none' } },
      input: {
        '&::placeholder': { color: surfaceMediumEmphasis, opacity: 1 },
        // Many people may only read what stands in a field.
        '&.Mui-disabled': { WebkitTextFillColor: surfaceMediumEmphasis },
        '&.Mui-disabled::placeholder': { WebkitTextFillColor: surfaceDisable },
      },
    },
  },
  MuiInputLabel: {
    defaultProps: { shrink: true },
    styleOverrides: {
      root: labelInAllStates,
      // In the flow, so that large letters get the height that they need.
      outlined: {
        position: 'relative',
        alignSelf: 'flex-start',
        transform: 'none',
        maxWidth: '100%',
        pointerEvents: 'auto',
      },
    },
  },
  MuiFormLabel: { styleOverrides: { root: { ...labelInAllStates, marginBottom: 8 } } },
  MuiFormHelperText: {
    styleOverrides: { root: { margin: '8px 0 0', '&.Mui-disabled': { color: surfaceMediumEmphasis } } },
  },
  MuiFormControlLabel: {
    styleOverrides: {
      root: {
        margin: 0,
        padding: 8,
        border: LINE,
        borderRadius: RADIUS,
        backgroundColor: whiteSurface,
        '&:hover': { backgroundColor: black(0.08) },
        '&:active': { backgroundColor: black(0.16) },
        '&.Mui-disabled': { backgroundColor: whiteSurface },
        // The whole tile is the touch target, so the control inside needs no padding.
        minHeight: 44,
        '& .MuiCheckbox-root, & .MuiRadio-root': { padding: 0 },
      },
      label: { marginLeft: 8, overflowWrap: 'anywhere' },
    },
  },
  MuiCheckbox: { styleOverrides: { root: tick } },
  MuiRadio: { styleOverrides: { root: tick } },
  MuiSwitch: {
    styleOverrides: {
      root: { overflow: 'clip visible' },
      switchBase: { padding: 10, ...disabledControl, '&.Mui-focusVisible': { outlineOffset: -6 } },
      input: { top: fingerBox.top, height: fingerBox.height },
    },
  },
  MuiSelect: {
    styleOverrides: {
      select: { '&:focus': { backgroundColor: 'transparent' } },
      icon: { color: surfaceMediumEmphasis, ...disabledControl },
    },
  },
  MuiAutocomplete: {
    styleOverrides: {
      paper: { borderRadius: POPUP_RADIUS, ...translucentSurface() },
      listbox: { padding: 0, scrollbarWidth: 'none', '&::-webkit-scrollbar': { display: 'none' } },
      option: {
        position: 'relative',
        '&.MuiAutocomplete-option': { paddingTop: 16, paddingBottom: 16 },
        '&:hover': { backgroundColor: black(0.08) },
        '&:active': { backgroundColor: black(0.16) },
        '&:not(:last-child)::after': {
          content: '""',
          position: 'absolute',
          right: 0,
          bottom: 0,
          left: 16,
          borderBottom: LINE,
        },
      },
    },
  },
  MuiMenu: { styleOverrides: { paper: { borderRadius: POPUP_RADIUS }, list: { padding: 0 } } },
  MuiMenuItem: {
    styleOverrides: {
      root: { minWidth: 233, minHeight: 56, paddingTop: 16, paddingBottom: 16, whiteSpace: 'normal', ...focusInside },
    },
  },
  MuiPopover: { styleOverrides: { paper: { borderRadius: RADIUS, ...translucentSurface() } } },
  MuiListItemButton: {
    styleOverrides: {
      root: {
        ...focusInside,
        '&:hover': { backgroundColor: black(0.04) },
        '&.Mui-selected, &.Mui-selected:hover': { backgroundColor: black(0.04) },
      },
    },
  },
  MuiTabs: { styleOverrides: { indicator: { display: 'none' } } },
  MuiTab: {
    styleOverrides: {
      root: {
        ...focusInside,
        fontSize: 14,
        lineHeight: '20px',
        fontWeight: 500,
        textTransform: 'none',
        '&:not(:last-of-type)': { marginRight: 8 },
      },
      textColorInherit: {
        color: surfaceMediumEmphasis,
        opacity: 1,
        '&.Mui-selected': {
          borderRadius: RADIUS,
          backgroundColor: whiteSurface,
          color: surfaceHighEmphasis,
          lineHeight: '24px',
          fontWeight: 700,
        },
      },
    },
  },
  MuiTooltip: {
    styleOverrides: {
      tooltip: {
        ...small,
        padding: '12px 16px',
        border: LINE,
        borderRadius: RADIUS,
        backgroundColor: whiteSurface,
        boxShadow: '0 1px 5px rgb(51 51 51 / 10%), 0 3px 1px rgb(51 51 51 / 2%), 0 2px 2px rgb(51 51 51 / 4%)',
        color: surfaceMediumEmphasis,
      },
      tooltipPlacementBottom: { '&&': { marginTop: 8 } },
    },
  },
  MuiChip: {
    styleOverrides: { root: touchArea, label: { fontSize: 14 }, deleteIcon: { '&:hover': { opacity: 0.92 } } },
  },
  MuiPaper: { styleOverrides: { rounded: { borderRadius: RADIUS } } },
  MuiBottomNavigationAction: {
    styleOverrides: { label: { ...small, marginTop: 4, '&.Mui-selected': { fontSize: 12 } } },
  },
  MuiPickerDay: {
    styleOverrides: { root: { borderRadius: RADIUS, '&:not(.Mui-selected)': { backgroundColor: 'transparent' } } },
  },
  MuiPickersArrowSwitcher: { styleOverrides: { button: { backgroundColor: 'transparent' } } },
  MuiPickersCalendarHeader: { styleOverrides: { labelContainer: { margin: '0 auto' } } },
  MuiPickersLayout: { styleOverrides: { landscape: { display: 'flex', flexDirection: 'column' } } },
  MuiClock: { styleOverrides: { clock: { backgroundColor: whiteSurface } } },
};
