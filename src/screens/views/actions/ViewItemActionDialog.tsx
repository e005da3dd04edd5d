/*
 * Shows the menu of actions in a dialog that the parent controls. The callbacks for deleting and
 * generating go to the menu unchanged, and nothing here ties them to onClose, so the owner of
 * isOpen has to see to it that the dialog closes after an action. As onGenerateReport is required,
 * the menu offers both entries.
 */
import Box from '@mui/material/Box';
import { Dialog } from '~/components/root/Dialog';
import DialogContent from '@mui/material/DialogContent';
import Divider from '@mui/material/Divider';
import { useTexts } from '~/i18n/useTexts';
import { DialogTitleContent } from '~/components/dialogs/parts/DialogTitleContent';
import { ListViewItemMenuContent } from './ListViewItemMenuContent';

interface Props {
  isOpen: boolean;
  onClose: () => void;
  onDelete: () => void;
  onGenerateReport: () => void;
}

const HEIGHT = 500;

/** Offers what can be done with the selected items. */
export function ViewItemActionDialog({ isOpen, onClose, onDelete, onGenerateReport }: Props) {
  // Used twice: as the visible heading and as the accessible name of the dialog's paper.
  const title = useTexts()('common:common.selectAction');
  return (
    <Dialog
      open={isOpen}
      onClose={onClose}
      maxWidth="sm"
      fullWidth
      slotProps={{ paper: { 'aria-label': title, sx: { height: HEIGHT } } }}
    >
      <DialogTitleContent withCloseIcon onClose={onClose} disableTypography={false} dialogTitleChildren={title} />
      <Divider />
      <DialogContent sx={{ bgcolor: 'background.default' }}>
        <Box sx={{ py: 2 }}>
          {/* Which of them may be deleted is asked at the deletion, which leaves out the others. */}
          <ListViewItemMenuContent canDelete handleGenerate={onGenerateReport} handleDelete={onDelete} />
        </Box>
      </DialogContent>
    </Dialog>
  );
}
