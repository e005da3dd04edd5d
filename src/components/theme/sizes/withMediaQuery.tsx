import type { ComponentType } from 'react';
import type { Theme } from '@mui/material/styles';
import useMediaQuery from '@mui/material/useMediaQuery';

const isTabletOrWider = (theme: Theme) => theme.breakpoints.up('sm');

/**
 * Passes a component a prop that says whether a media query matches.
 *
 * The default prop is called `isWideScreen` but is true from 600 px, while everywhere else that name means 960 px. The
 * linter therefore forbids this function outside its folder: screens use `withTabletOrWider`.
 */
export function withMediaQuery<Props extends object, Name extends string = 'isWideScreen'>(
  Component: ComponentType<Props>,
  query: string | ((theme: Theme) => string) = isTabletOrWider,
  name = 'isWideScreen' as Name,
): ComponentType<Omit<Props, Name> & { [Key in Name]?: boolean }> {
  return function WithMediaQuery(props) {
    const isMatch = useMediaQuery(query, { noSsr: true });
    return <Component {...({ [name]: isMatch, ...props } as unknown as Props)} />;
  };
}
