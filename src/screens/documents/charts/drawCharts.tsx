import type { Release } from '~/kernel/base/Release';
import { PerSession } from '~/components/root/PerSession';
import { renderRoot } from '~/components/root/renderRoot';
import { AnalyticsScreen } from './AnalyticsScreen';
import type { AnalyticsScreenViewModel } from './AnalyticsScreenViewModel';

export const drawCharts = (element: HTMLElement, viewModel: AnalyticsScreenViewModel): Release =>
  renderRoot(
    element,
    <PerSession>
      <AnalyticsScreen viewModel={viewModel} />
    </PerSession>,
  );
