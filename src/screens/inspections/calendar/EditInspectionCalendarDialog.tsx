import Box from '@mui/material/Box';
import Button from '@mui/material/Button';
import CircularProgress from '@mui/material/CircularProgress';
import { Dialog } from '~/components/root/Dialog';
import Typography from '@mui/material/Typography';
import { AnimatePresence, motion } from 'motion/react';
import { observer } from 'mobx-react-lite';
import { useId, useState } from 'react';
import { useTexts } from '~/i18n/useTexts';
import { useOnline } from '~/server/session/useOnline';
import { BackButton } from '~/components/dialogs/parts/BackButton';
import { DialogWithSplitter } from '~/components/dialogs/DialogWithSplitter';
import { ArrowBackIcon } from '~/components/icons/icons';
import { getScreenType } from '~/components/root/getScreenType';
import { ANIMATION_CONST } from '~/components/theme/ANIMATION_CONST';
import { Z_INDEX_CONST } from '~/components/theme/Z_INDEX_CONST';
import { words } from '../words';
import { AddReviewerDialog } from './AddReviewerDialog';
import { BaseBigCalendar } from './BaseBigCalendar';
import { HEADER_HEIGHT } from './constants';
import type { EditInspectionCalendarDialogPresenter } from './EditInspectionCalendarDialogPresenter';
import { InspectionDateAndTime } from './InspectionDateAndTime';
import { UserReviewerContent } from './UserReviewerContent';

interface Props {
  presenter: EditInspectionCalendarDialogPresenter;
}

const SAVE_BAR_PX = 72;

const SaveButton = observer(({ presenter }: Props) => {
  const label = useTexts()('common:common.saveChanges');
  return (
    <Button
      variant="contained"
      color="primary"
      size="large"
      fullWidth
      data-ui-test="saveChanges"
      aria-label={label}
      aria-busy={presenter.isSaving}
      disabled={!presenter.plan?.canSave}
      onClick={() => void presenter.onClickSave()}
      sx={{ height: 56 }}
    >
      {presenter.isSaving ? <CircularProgress size={24} color="inherit" /> : label}
    </Button>
  );
});

/** Who inspects, and when. */
const Choices = observer(({ presenter, title, titleId }: Props & { title: string; titleId: string }) => {
  const [isAdding, setIsAdding] = useState(false);
  const isOnline = useOnline();
  const { isMobileScreen, isTabletScreen } = getScreenType();
  const { plan, users, onUpdateReviewers } = presenter;
  if (!plan) return null;
  return (
    <Box sx={{ display: 'grid', gap: 2 }}>
      <UserReviewerContent
        reviewers={plan.reviewers}
        isDisabled={!isOnline}
        onAddReviewer={() => setIsAdding(true)}
        onRemove={(removed) => onUpdateReviewers(plan.reviewers.filter(({ id }) => id !== removed))}
      />
      <Typography id={titleId} variant="subtitle2" component="h3">
        {title}
      </Typography>
      <InspectionDateAndTime plan={plan} isTabletScreen={isTabletScreen} />
      <AddReviewerDialog
        isOpen={isAdding}
        onClose={() => setIsAdding(false)}
        users={users}
        selected={plan.reviewers}
        isMobileScreen={isMobileScreen}
        isTabletScreen={isTabletScreen}
        onUpdate={(reviewers, isComplete) => {
          onUpdateReviewers(reviewers);
          if (isComplete) setIsAdding(false);
        }}
      />
    </Box>
  );
});

/** The save button takes its room from the calendar, and covers nothing. */
const CalendarPane = observer(({ presenter }: Props) => (
  <Box sx={{ display: 'flex', flexDirection: 'column', height: '100%' }}>
    <Box sx={{ flex: 1, minHeight: 0 }}>
      <BaseBigCalendar presenter={presenter} />
    </Box>
    <AnimatePresence initial={false}>
      {presenter.plan?.canSave && (
        <motion.div initial={{ height: 0 }} animate={{ height: SAVE_BAR_PX }} exit={{ height: 0 }} {...ANIMATION_CONST}>
          <Box sx={{ px: 2, py: 1 }}>
            <SaveButton presenter={presenter} />
          </Box>
        </motion.div>
      )}
    </AnimatePresence>
  </Box>
));

const WideDialog = observer(({ presenter }: Props) => {
  const text = useTexts();
  const screen = getScreenType();
  const titleId = useId();
  const choices = (
    <Box sx={{ display: 'flex', flexDirection: 'column', gap: 2, height: '100%', p: 2, overflowY: 'auto' }}>
      <Button
        data-ui-test="comeBackButton"
        startIcon={<ArrowBackIcon />}
        onClick={presenter.onBack}
        sx={{ alignSelf: 'start', color: 'text.primary' }}
      >
        {text('common:common.backButton')}
      </Button>
      <Choices presenter={presenter} title={words.text('inspectionRequest.inspectionDateAndTime')} titleId={titleId} />
    </Box>
  );
  return (
    <DialogWithSplitter
      {...screen}
      isOpen={presenter.isOpen}
      onClose={presenter.onClose}
      fullScreen={!screen.isDesktopScreen}
      hideBackdrop
      dialogProps={{ 'aria-labelledby': titleId }}
      navigationBlockContent={choices}
    >
      <CalendarPane presenter={presenter} />
    </DialogWithSplitter>
  );
});

const NarrowDialog = observer(({ presenter }: Props) => {
  const [hasTitle, setHasTitle] = useState(true);
  const titleId = useId();
  return (
    <Dialog open={presenter.isOpen} onClose={presenter.onClose} fullScreen aria-labelledby={titleId}>
      {hasTitle && (
        <Box
          sx={{
            position: 'absolute',
            zIndex: Z_INDEX_CONST.RAISED,
            top: 0,
            right: 0,
            left: 0,
            display: 'flex',
            gap: 1,
            alignItems: 'center',
            height: HEADER_HEIGHT,
            px: 2,
          }}
        >
          <BackButton data-ui-test="comeBackButton" onClick={presenter.onBack} />
          <Typography variant="subtitle1" component="h2" noWrap>
            {words.text('inspectionRequest.inspectionDateAndTime')}
          </Typography>
        </Box>
      )}
      <BaseBigCalendar
        presenter={presenter}
        onShowDialogTitle={setHasTitle}
        drawerContent={
          <Choices presenter={presenter} title={words.text('inspectionRequest.inspectionTime')} titleId={titleId} />
        }
      />
      <Box sx={{ flex: 'none', height: SAVE_BAR_PX, px: 2, py: 1, borderTop: 1, borderColor: 'divider' }}>
        <SaveButton presenter={presenter} />
      </Box>
    </Dialog>
  );
});

/** The calendar in which one inspection is booked. */
export const EditInspectionCalendarDialog = observer(({ presenter }: Props) => {
  const Frame = getScreenType().isWideScreen ? WideDialog : NarrowDialog;
  return <Frame presenter={presenter} />;
});
