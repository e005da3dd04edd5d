import type { SxProps, Theme } from '@mui/material/styles';

/** Merges a component's own `sx` with its caller's. The caller's styles win. */
export const joinSx = (own: SxProps<Theme>, given: SxProps<Theme> = []) => [own, given].flat() as SxProps<Theme>;
