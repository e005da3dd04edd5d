import { ThemeProvider } from '@mui/material/styles';
import { mountRoot } from '~/components/root/mountRoot';
import { BaseTheme } from '~/components/theme/BaseTheme';
import { LoginScreen } from './LoginScreen';
import type { LoginViewModel } from './LoginViewModel';

/** Loaded when the login page is first shown. */
export function drawLoginScreen(element: HTMLElement, model: LoginViewModel): void {
  mountRoot(
    element,
    <ThemeProvider theme={BaseTheme}>
      <LoginScreen model={model} />
    </ThemeProvider>,
  );
}
