import { alpha, useTheme } from '@mui/material/styles';
import { observer } from 'mobx-react-lite';
import { translate } from '~/i18n/translate';
import { LightsCounter } from '~/components/icons/LightsCounter';
import type { WorkRow } from './WorkRow';

const STATES = ['opened', 'completed', 'verified'] as const;
/** A state without tasks recedes, so that the eye finds the others. */
const ZERO_OPACITY = 0.25;

export const WorkCounters = observer(({ item }: { item: WorkRow }) => {
  const { states } = useTheme().palette;
  const lights = STATES.map((state) => ({
    count: item[state],
    color: item[state] ? states[state] : alpha(states[state], ZERO_OPACITY),
  }));
  return (
    <div className="work-counters" title={translate.getTranslate('project.works.counters')}>
      <LightsCounter variant="small" isLoading={!item.isExtraInfoLoaded} items={lights} />
    </div>
  );
});
