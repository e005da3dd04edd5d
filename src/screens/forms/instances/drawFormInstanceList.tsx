import { whileShown } from '~/kernel/base/whileShown';
import type { DrawScreen } from '~/components/root/hostPage';
import { renderRoot } from '~/components/root/renderRoot';
import { ScrollMainContainerController } from '~/components/view-models/ScrollMainContainerController';
import { FormInstanceListPresenter } from './FormInstanceListPresenter';
import { FormInstanceListScreen } from './FormInstanceListScreen';

export const drawFormInstanceList: DrawScreen = (place, header) => {
  const presenter = new FormInstanceListPresenter(({ title }) => header.setTitle(title));
  const scrolling = new ScrollMainContainerController();
  scrolling.init();
  renderRoot(place, <FormInstanceListScreen presenter={presenter} />);
  return {
    ...whileShown(() => [presenter.open()]),
    onRouteChanged: () => presenter.followAddress(),
    onSwitchEnd: (isIn) => scrolling.onSwitchPage(isIn),
  };
};
