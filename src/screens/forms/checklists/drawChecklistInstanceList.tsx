import { whileShown } from '~/kernel/base/whileShown';
import type { DrawScreen } from '~/components/root/hostPage';
import { renderRoot } from '~/components/root/renderRoot';
import { ScrollMainContainerController } from '~/components/view-models/ScrollMainContainerController';
import { ChecklistInstanceListPresenter } from './ChecklistInstanceListPresenter';
import { ChecklistInstanceListScreen } from './ChecklistInstanceListScreen';

export const drawChecklistInstanceList: DrawScreen = (place, header) => {
  const presenter = new ChecklistInstanceListPresenter(({ title }) => header.setTitle(title));
  const scrolling = new ScrollMainContainerController();
  scrolling.init();
  renderRoot(place, <ChecklistInstanceListScreen presenter={presenter} />);
  return {
    ...whileShown(() => [presenter.open()]),
    onRouteChanged: () => presenter.followAddress(),
    onSwitchEnd: (isIn) => scrolling.onSwitchPage(isIn),
  };
};
