import { whileShown } from '~/kernel/base/whileShown';
import type { DrawScreen } from '~/components/root/hostPage';
import { renderRoot } from '~/components/root/renderRoot';
import { CheckboardPresenter } from './CheckboardPresenter';
import { CheckboardScreen } from './CheckboardScreen';

export const drawCheckboard: DrawScreen = (place, header) => {
  const presenter = new CheckboardPresenter((title) => header.setTitle(title));
  renderRoot(place, <CheckboardScreen presenter={presenter} />);
  return { ...whileShown(() => [presenter.open()]), onRouteChanged: () => presenter.followAddress() };
};
