import { observer } from 'mobx-react-lite';
import { translate } from '~/i18n/translate';
import { LightsCounter } from '~/components/icons/LightsCounter';
import { getScreenType } from '~/components/root/getScreenType';
import type { WorkRow } from './WorkRow';

const STATES = ['opened', 'completed', 'verified'] as const;

type Counts = Pick<WorkRow, (typeof STATES)[number] | 'isExtraInfoLoaded'>;

/** A counter of zero is dimmed, so that the others stand out. */
const colorOf = (state: string, count: number) =>
  `color-mix(in srgb, var(--${state}) ${count ? 100 : 30}%, transparent)`;

const describe = (item: Counts) =>
  STATES.map((state) => `${translate.getTranslate(`project.remarks.types.${state}`)}: ${item[state]}`).join(', ');

export const WorkCounters = observer((item: Counts) => (
  <div
    className="work-counters"
    role="img"
    // Until the counts have arrived they are zeros, and the title is the name.
    aria-label={item.isExtraInfoLoaded ? describe(item) : undefined}
    title={translate.getTranslate('project.works.counters')}
  >
    <LightsCounter
      variant={getScreenType().isMobileScreen ? 'small' : 'normal'}
      isLoading={!item.isExtraInfoLoaded}
      items={STATES.map((state) => ({ count: item[state], color: colorOf(state, item[state]) }))}
    />
  </div>
));
