import { whileShown } from '~/kernel/base/whileShown';
import type { DrawScreen } from '~/components/root/hostPage';
import { renderRoot } from '~/components/root/renderRoot';
import { CheckboardListPresenter } from './CheckboardListPresenter';
import { CheckboardListScreen } from './CheckboardListScreen';

export const drawCheckboardList: DrawScreen = (place) => {
  const presenter = new CheckboardListPresenter();
  renderRoot(place, <CheckboardListScreen presenter={presenter} />);
  return whileShown(() => [presenter.checkboardList.open()]);
};
