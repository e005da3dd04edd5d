import type { Release } from '~/kernel/base/Release';
import { renderRoot } from '~/components/root/renderRoot';
import { TFAPresenter } from './TFAPresenter';
import { TwoFactorAuthenticatorForm } from './TwoFactorAuthenticatorForm';

export function drawSecondFactor(element: HTMLElement): Release {
  const presenter = new TFAPresenter();
  const unmount = renderRoot(element, <TwoFactorAuthenticatorForm presenter={presenter} />);
  return () => {
    presenter.setEmptyAuthenticatorParams();
    unmount();
  };
}
