import Fade from '@mui/material/Fade';
import LinearProgress from '@mui/material/LinearProgress';
import { observer } from 'mobx-react-lite';
import { useTexts } from '~/i18n/useTexts';
import { Z_INDEX_CONST } from '~/components/theme/Z_INDEX_CONST';

/** On a usual connection the dialog is there before. */
const SHOWN_AFTER_MS = 300;

/** Tells the user on a slow connection that his tap counts. */
export const OpeningBar = observer(({ presenter }: { presenter: { isOpeningDialog: boolean } }) => {
  const text = useTexts();
  const isShown = presenter.isOpeningDialog;
  return (
    <Fade in={isShown} unmountOnExit style={{ transitionDelay: isShown ? `${SHOWN_AFTER_MS}ms` : '0ms' }}>
      <LinearProgress
        aria-label={text('loading.title')}
        sx={{ position: 'fixed', zIndex: Z_INDEX_CONST.OVER_HEADER, top: 0, right: 0, left: 0 }}
      />
    </Fade>
  );
});
