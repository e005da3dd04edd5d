import type { Release } from '~/kernel/base/Release';
import { renderRoot } from '~/components/root/renderRoot';
import { AnalyticsScreen } from './AnalyticsScreen';
import type { AnalyticsScreenViewModel } from './AnalyticsScreenViewModel';

export const drawAnalytics = (element: HTMLElement, viewModel: AnalyticsScreenViewModel): Release =>
  renderRoot(element, <AnalyticsScreen viewModel={viewModel} />);
