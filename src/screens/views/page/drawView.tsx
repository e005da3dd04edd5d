import { observer } from 'mobx-react-lite';
import type { DrawScreen } from '~/components/root/hostPage';
import { renderRoot } from '~/components/root/renderRoot';
import { ScrollMainContainerController } from '~/components/view-models/ScrollMainContainerController';
import { PageViewManager } from './PageViewManager';
import { ViewPresenter } from './ViewPresenter';

const ViewScreen = observer(({ presenter }: { presenter: ViewPresenter }) => (
  <PageViewManager viewId={presenter.viewId} />
));

export const drawView: DrawScreen = (place) => {
  const presenter = new ViewPresenter();
  const scrolling = new ScrollMainContainerController();
  scrolling.init();
  renderRoot(place, <ViewScreen presenter={presenter} />);
  return {
    onShow: () => presenter.updateViewPage(),
    onHide: () => presenter.clearViewPage(),
    onRouteChanged: () => presenter.updateViewPage(),
    onSwitchEnd: (isIn) => scrolling.onSwitchPage(isIn),
  };
};
