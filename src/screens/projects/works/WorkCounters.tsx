import { observer } from 'mobx-react-lite';
import { translate } from '~/i18n/translate';
import { LightsCounter } from '~/components/icons/LightsCounter';
import { getScreenType } from '~/components/root/getScreenType';
import type { WorkRow } from './WorkRow';

const STATES = ['opened', 'completed', 'verified'] as const;

/** A counter of zero is dimmed, so that the others stand out. */
const colorOf = (state: string, count: number) =>
  `color-mix(in srgb, var(--${state}) ${count ? 100 : 30}%, transparent)`;

export const WorkCounters = observer((item: Pick<WorkRow, (typeof STATES)[number] | 'isExtraInfoLoaded'>) => (
  <div
    className="work-counters"
    role="img"
    aria-label={STATES.map(
      (state) => `${translate.getTranslate(`project.remarks.types.${state}`)}: ${item[state]}`,
    ).join(', ')}
    title={translate.getTranslate('project.works.counters')}
  >
    <LightsCounter
      variant={getScreenType().isMobileScreen ? 'small' : 'normal'}
      isLoading={!item.isExtraInfoLoaded}
      items={STATES.map((state) => ({ count: item[state], color: colorOf(state, item[state]) }))}
    />
  </div>
));
