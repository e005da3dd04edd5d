import Box from '@mui/material/Box';
import { Dialog } from '~/components/root/Dialog';
import Typography from '@mui/material/Typography';
import { observer } from 'mobx-react-lite';
import { useEffect, useRef, useState } from 'react';
import type { Configuration } from '~/kernel/config/Configuration';
import { DialogTitleContent } from '~/components/dialogs/parts/DialogTitleContent';
import { Drawer } from '~/components/root/Drawer';
import { getScreenType } from '~/components/root/getScreenType';
import { words } from '../words';
import { CarouselSlider } from './CarouselSlider';
import { VideoPlayer } from './VideoPlayer';

interface Props {
  isOpen: boolean;
  onClose: () => void;
  /** The addresses of the films. */
  data: NonNullable<NonNullable<Configuration['onboarding']>['schedule']>;
}

const TOPICS = ['create', 'change', 'filterAndSort'] as const;
/** The next film starts when its slide has nearly arrived. */
const STARTS_AFTER_MS = 150;

function Films({ data }: Pick<Props, 'data'>) {
  const [slides] = useState(() => TOPICS.filter((topic) => data[topic]));
  const [selected, setSelected] = useState(0);
  const [isStarted, setIsStarted] = useState(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  const onChangeSlide = (index: number) => {
    clearTimeout(timer.current);
    timer.current = setTimeout(() => {
      setSelected(index);
      setIsStarted(true);
    }, STARTS_AFTER_MS);
  };
  return (
    <CarouselSlider selectedItem={selected} onChangeSlide={onChangeSlide}>
      {slides.map((topic, index) => (
        <Box key={topic}>
          <VideoPlayer
            link={data[topic]!}
            title={words.text(`onboarding.${topic}.title`)}
            isCurrent={index === selected}
            playing={isStarted && index === selected}
            onPlay={() => setIsStarted(true)}
          />
          <Box sx={{ px: 3, pt: 2 }}>
            <Typography variant="subtitle1" component="h3">
              {words.text(`onboarding.${topic}.title`)}
            </Typography>
            <Typography variant="body2" color="textSecondary">
              {words.text(`onboarding.${topic}.description`)}
            </Typography>
          </Box>
        </Box>
      ))}
    </CarouselSlider>
  );
}

/** Explains the inspection requests in short films. */
export const OnboardingInspectionRequestDialog = observer(({ isOpen, onClose, data }: Props) => {
  const title = words.text('onboarding.instructionalVideos');
  if (!getScreenType().isWideScreen) {
    return (
      <Drawer isOpen={isOpen} onClose={onClose} height={426} label={title}>
        {/* On a tablet, a film of full width would push its description out of the sheet. */}
        <Box sx={{ display: 'flex', flex: 1, flexDirection: 'column', width: '100%', maxWidth: 480, mx: 'auto' }}>
          <Films data={data} />
        </Box>
      </Drawer>
    );
  }
  return (
    <Dialog
      open={isOpen}
      onClose={onClose}
      slotProps={{ paper: { 'aria-label': title, sx: { width: 600, maxWidth: 600, maxHeight: 551 } } }}
    >
      <DialogTitleContent withCloseIcon onClose={onClose} disableTypography={false} dialogTitleChildren={title} />
      <Films data={data} />
    </Dialog>
  );
});
