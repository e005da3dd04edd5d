import { createTrackmanRule } from './createTrackmanRule';

export const LoginPageRule = createTrackmanRule('login-page', {
  logFieldFocus(field: string): void {
    if (field) this.event('field-focus', field);
  },
  logBtnClick(button: string, value?: number): void {
    if (button) this.event('btn-click', button, value);
  },
});
