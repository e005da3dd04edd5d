/*
 * Shows counters, status icons, upload markers, loaders and skeletons with fixed sample values.
 * The counters are drawn in two rows, plain and loading, each in three sizes. The one moving part
 * is the full-page loader, which a button turns on and a timer turns off.
 */
import Close from '@mui/icons-material/Close';
import Check from '@mui/icons-material/Check';
import Box from '@mui/material/Box';
import Button from '@mui/material/Button';
import { useState } from 'react';
import { IconByStatus } from '~/components/icons/IconByStatus';
import { LightsCounter } from '~/components/icons/LightsCounter';
import { Loader } from '~/components/icons/Loader';
import { Skeletons } from '~/components/icons/Skeletons';
import { UpdateLoader } from '~/components/icons/UpdateLoader';
import { AppColors } from '~/components/theme/colors/AppColors';
import { t } from '../t';
import { Row } from './Row';

/**
 * The numbers have two, one and four digits, so the counters can be seen with short and long
 * values.
 */
const COUNTS = [
  { color: AppColors.STATE_OPENED, count: 12 },
  { color: AppColors.STATE_COMPLETED, count: 3 },
  { color: AppColors.STATE_VERIFIED, count: 1284 },
];
/**
 * The icon name is also the React key, so a status can't be listed twice; two entries may share a
 * colour, as the first two do.
 */
const STATUSES = [
  { icon: 'Status0', color: 'states.opened' },
  { icon: 'Status25', color: 'states.opened' },
  { icon: 'Status50', color: 'states.completed' },
  { icon: 'Status100', color: 'states.verified' },
];
/**
 * The relative position makes the square the reference for absolutely positioned content, which
 * would otherwise be placed against an ancestor further up.
 */
const thumbnail = { position: 'relative', width: 72, height: 72, borderRadius: '5px', bgcolor: 'grey.200' };

export function Indicators() {
  const [isCovered, setIsCovered] = useState(false);
  // The timer is what takes the cover off again, after 1.5 seconds. No other code here resets the
  // flag, so without it the loader would stay over the page.
  const cover = () => {
    setIsCovered(true);
    setTimeout(() => setIsCovered(false), 1500);
  };
  return (
    <>
      {[false, true].map((isLoading) => (
        <Row key={String(isLoading)}>
          {(['small', 'normal', 'large'] as const).map((variant) => (
            <LightsCounter key={variant} items={COUNTS} variant={variant} isLoading={isLoading} />
          ))}
        </Row>
      ))}
      <Row>
        {STATUSES.map((status) => (
          <IconByStatus key={status.icon} status={status} />
        ))}
        <Box sx={thumbnail}>
          <UpdateLoader icon={<Close />} label={t('Отменить загрузку', 'Cancel the upload')} />
        </Box>
        <Box sx={thumbnail}>
          <UpdateLoader icon={<Check />} variant="determinate" value={100} label={t('Загружено', 'Uploaded')} />
        </Box>
        <Loader isVisible />
        <Button onClick={cover}>{t('Закрыть страницу загрузкой', 'Cover the page')}</Button>
        <Loader isVisible={isCovered} isFullPage />
      </Row>
      <Skeletons quantity={2} />
    </>
  );
}
