export const DefaultProps = {
  disableRippleProps: { disableRipple: true, disableTouchRipple: true, disableFocusRipple: true },
} as const;
