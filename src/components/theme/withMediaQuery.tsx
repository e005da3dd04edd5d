import type { ComponentType } from 'react';
import type { Theme } from '@mui/material/styles';
import useMediaQuery from '@mui/material/useMediaQuery';

const fromTabletUp = (theme: Theme) => theme.breakpoints.up('sm');

/** Tells a component whether a media query matches: by default, as `isWideScreen`, whether the window is a wide one. */
export function withMediaQuery<Props extends object, Name extends string = 'isWideScreen'>(
  Component: ComponentType<Props>,
  query: string | ((theme: Theme) => string) = fromTabletUp,
  name = 'isWideScreen' as Name,
): ComponentType<Omit<Props, Name> & { [Key in Name]?: boolean }> {
  return function WithMediaQuery(props) {
    const isMatch = useMediaQuery(query, { noSsr: true });
    return <Component {...({ [name]: isMatch, ...props } as unknown as Props)} />;
  };
}
