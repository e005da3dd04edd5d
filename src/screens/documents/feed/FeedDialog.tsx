import { Dialog } from '~/components/root/Dialog';
import Divider from '@mui/material/Divider';
import { observer } from 'mobx-react-lite';
import { useTexts } from '~/i18n/useTexts';
import { DialogTitleContent } from '~/components/dialogs/parts/DialogTitleContent';
import { DIALOG_SPLITTER_HEIGHT } from '~/components/dialogs/parts/splitterSizes';
import { getScreenType } from '~/components/root/getScreenType';
import { Posts } from './Posts';

interface Props {
  feedId?: string;
  isOpen: boolean;
  onClose: () => void;
}

/** Its content is mounted only while it is open, so each opening reads the feed anew. */
export const FeedDialog = observer(({ feedId, isOpen, onClose }: Props) => {
  const title = useTexts()('feed.title');
  const { isMobileScreen } = getScreenType();
  return (
    <Dialog
      fullWidth
      maxWidth="lg"
      fullScreen={isMobileScreen}
      open={isOpen}
      onClose={onClose}
      slotProps={{
        paper: {
          sx: { height: isMobileScreen ? '100%' : DIALOG_SPLITTER_HEIGHT, bgcolor: 'background.default' },
        },
      }}
    >
      <DialogTitleContent withCloseIcon disableTypography={false} dialogTitleChildren={title} onClose={onClose} />
      <Divider />
      <Posts key={feedId} feedId={feedId} />
    </Dialog>
  );
});
