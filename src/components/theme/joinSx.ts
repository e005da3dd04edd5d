import type { SxProps, Theme } from '@mui/material/styles';

/** The styles of a component, under those that its caller gives. */
export const joinSx = (own: SxProps<Theme>, given: SxProps<Theme> = []) => [own, given].flat() as SxProps<Theme>;
