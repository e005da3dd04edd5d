import Box from '@mui/material/Box';
import Paper from '@mui/material/Paper';
import Typography from '@mui/material/Typography';
import { observer } from 'mobx-react-lite';
import { CloseButton } from '~/components/dialogs/parts/CloseButton';
import { CORNER_RADIUS } from '~/components/theme/sizes/CORNER_RADIUS';
import { Z_INDEX_CONST } from '~/components/theme/Z_INDEX_CONST';
import type { CheckboardPresenter } from './CheckboardPresenter';
import { words } from './words';

/** Tells how to scroll sideways with a mouse. */
export const ScrollHint = observer(({ presenter }: { presenter: CheckboardPresenter }) =>
  presenter.isOpenHelpMessage ? (
    <Paper
      elevation={8}
      data-ui-test="scrollHint"
      sx={{
        position: 'fixed',
        zIndex: Z_INDEX_CONST.FLOATING,
        right: 96,
        bottom: 24,
        display: 'flex',
        gap: 1,
        alignItems: 'center',
        py: 1,
        pr: 1,
        pl: 2,
        borderRadius: CORNER_RADIUS.MEDIUM,
        '@media (hover: none)': { display: 'none' },
      }}
    >
      <Typography variant="body2">{words.text('checkboard.helperText.firstText')}</Typography>
      <Box
        component="kbd"
        sx={{ px: 1, py: 0.5, borderRadius: CORNER_RADIUS.SMALL, bgcolor: 'grey.100', typography: 'caption' }}
      >
        {words.text('checkboard.helperText.secondText')}
      </Box>
      <CloseButton onClick={presenter.closeHelperMessage} />
    </Paper>
  ) : null,
);
