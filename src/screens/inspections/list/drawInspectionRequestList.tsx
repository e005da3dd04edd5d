import { trackAction } from '~/kernel/ports/trackAction';
import { whileShown } from '~/kernel/base/whileShown';
import { hotKeys } from '~/page-framework/core/hotKeys';
import type { DrawScreen } from '~/components/root/hostPage';
import { renderRoot } from '~/components/root/renderRoot';
import { ScrollMainContainerController } from '~/components/view-models/ScrollMainContainerController';
import { AnalyticsEvents } from '~/vocabulary/AnalyticsEvents';
import { InspectionRequestListPresenter } from './InspectionRequestListPresenter';
import { InspectionRequestListScreen } from './InspectionRequestListScreen';

export const drawInspectionRequestList: DrawScreen = (place) => {
  const presenter = new InspectionRequestListPresenter();
  const { menus } = presenter;
  const scrolling = new ScrollMainContainerController();
  scrolling.init();
  renderRoot(place, <InspectionRequestListScreen presenter={presenter} />);
  const keys = {
    'Ctrl+KeyK': () => menus.open('commands'),
    'Ctrl+KeyF': () => menus.open('search'),
    KeyF: () => menus.open('filters'),
    KeyC: presenter.onClickCreateInspectionRequest,
  };
  return {
    ...whileShown(() => {
      trackAction(AnalyticsEvents.RequestSectionOpened);
      return [presenter.open(), hotKeys(place, keys)];
    }),
    onRouteChanged: () => presenter.openRequest.followAddress(),
    onSwitchEnd: (isIn) => scrolling.onSwitchPage(isIn),
  };
};
