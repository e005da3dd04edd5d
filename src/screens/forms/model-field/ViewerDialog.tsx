import Box from '@mui/material/Box';
import { Dialog } from '~/components/root/Dialog';
import { DialogTitleContent } from '~/components/dialogs/parts/DialogTitleContent';
import { DIALOG_SPLITTER_TITLE_HEIGHT_MOBILE } from '~/components/dialogs/parts/splitterSizes';
import { CloseWithBorderIcon } from '~/components/icons/icons';
import { Z_INDEX_CONST } from '~/components/theme/Z_INDEX_CONST';
import { ForgeModelViewer, type ForgeModelViewerProps } from './ForgeModelViewer';
import { SELECT_BUTTON_CLASS } from './makeCustomToolbarExtension';
import selectIcon from './selectObject.svg';

interface Props extends ForgeModelViewerProps {
  open: boolean;
  fullScreen: boolean;
  onClose: () => void;
}

const TITLE_HEIGHT = DIALOG_SPLITTER_TITLE_HEIGHT_MOBILE;

/** What the vendor's viewer draws, by its own class names. */
const VIEWER = {
  '& .viewcubeWrapper, & .homeViewWrapper': { mt: `${TITLE_HEIGHT}px` },
  [`& .${SELECT_BUTTON_CLASS}::before`]: {
    content: '""',
    display: 'block',
    width: 24,
    height: 24,
    mx: 'auto',
    bgcolor: 'currentColor',
    mask: `url("${selectIcon}") center / contain no-repeat`,
  },
};

export const ViewerDialog = ({ open, fullScreen, onClose, ...viewer }: Props) => (
  <Dialog fullWidth maxWidth="lg" open={open} fullScreen={fullScreen} onClose={onClose}>
    <Box sx={{ position: 'absolute', zIndex: Z_INDEX_CONST.TOOLS, inset: '0 0 auto', bgcolor: 'background.paper' }}>
      <DialogTitleContent
        withCloseIcon
        closeIcon={<CloseWithBorderIcon />}
        disableTypography={false}
        dialogTitleChildren={viewer.model.filename}
        onClose={onClose}
      />
    </Box>
    <Box sx={{ height: fullScreen ? '100%' : '80vh', overflow: 'hidden', bgcolor: 'background.paper', ...VIEWER }}>
      <ForgeModelViewer {...viewer} />
    </Box>
  </Dialog>
);
