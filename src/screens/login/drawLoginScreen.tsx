import { renderRoot } from '~/components/root/renderRoot';
import { LoginScreen } from './LoginScreen';
import type { LoginViewModel } from './LoginViewModel';

/** Loaded when the login page is first shown. */
export function drawLoginScreen(element: HTMLElement, model: LoginViewModel): void {
  renderRoot(element, <LoginScreen model={model} />);
}
