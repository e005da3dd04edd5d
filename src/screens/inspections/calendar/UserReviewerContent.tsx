import Box from '@mui/material/Box';
import Button from '@mui/material/Button';
import Typography from '@mui/material/Typography';
import { useTexts } from '~/i18n/useTexts';
import { DeleteIcon } from '~/components/icons/icons';
import { IconButton } from '~/components/lists/items/IconButton';
import type { ShownUser } from '~/components/lists/items/ShownUser';
import { UserListItem } from '~/components/lists/items/UserListItem';
import { CORNER_RADIUS } from '~/components/theme/sizes/CORNER_RADIUS';
import { words } from '../words';

interface Props {
  reviewers: readonly ShownUser[];
  onAddReviewer?: () => void;
  onRemove?: (id: string) => void;
  /** Nobody can be added; removing stays possible. */
  isDisabled?: boolean;
}

/** Slides in under the pointer, and for the keyboard. Fingers need it to be there always. */
const REMOVE = {
  flex: 'none',
  '@media (hover: hover) and (width >= 960px)': {
    width: 0,
    overflow: 'hidden',
    ml: -2,
    transition: 'width 150ms, margin 150ms',
    '.reviewer:hover &, .reviewer:focus-within &': { width: 40, ml: -1 },
  },
};

export function UserReviewerContent({ reviewers, onAddReviewer, onRemove, isDisabled = false }: Props) {
  const text = useTexts();
  return (
    <Box component="section" sx={{ display: 'grid', gap: 1 }}>
      <Typography variant="subtitle2" component="h3">
        {words.text('inspectionRequest.participantLabel.reviewers')}
      </Typography>
      {reviewers.map((user) => (
        <Box
          key={user.id}
          className="reviewer"
          data-ui-test="reviewer"
          sx={{
            display: 'flex',
            alignItems: 'center',
            minWidth: 0,
            minHeight: 56,
            px: 1,
            border: 1,
            borderColor: 'success.main',
            borderRadius: CORNER_RADIUS.SMALL,
            bgcolor: 'success.50',
          }}
        >
          <UserListItem user={user} />
          {onRemove && (
            <Box sx={REMOVE}>
              <IconButton
                aria-label={`${text('common:common.delete')}: ${user.name}`}
                data-ui-test="removeReviewerButton"
                onClick={() => onRemove(user.id)}
              >
                <DeleteIcon />
              </IconButton>
            </Box>
          )}
        </Box>
      ))}
      {onAddReviewer && (
        <Button
          variant="outlined"
          size="large"
          fullWidth
          data-ui-test="addReviewerButton"
          disabled={isDisabled}
          onClick={onAddReviewer}
          sx={{ minHeight: 56 }}
        >
          {text('common:common.add')}
        </Button>
      )}
    </Box>
  );
}
